import { getDocument, GlobalWorkerOptions, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';

const assets = new URL('assets/pdf/', document.baseURI).href;
GlobalWorkerOptions.workerSrc = `${assets}pdf.worker.min.mjs`;

/** Reads a PDF, and lets go of it and its worker at the signal. Nothing in the file is ever run as code. */
export function openPdf(data: ArrayBuffer, until: AbortSignal): Promise<PDFDocumentProxy> {
  until.throwIfAborted();
  const task = getDocument({
    data,
    isEvalSupported: false,
    cMapUrl: `${assets}cmaps/`,
    standardFontDataUrl: `${assets}standard_fonts/`,
    wasmUrl: `${assets}wasm/`,
  });
  until.addEventListener('abort', () => void task.destroy());
  return task.promise;
}
