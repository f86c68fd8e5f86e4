import { getDocument, GlobalWorkerOptions, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';

const assets = new URL('assets/pdf/', document.baseURI).href;
// An iPhone runs no file that ends in ".mjs": the build gives this one its name.
GlobalWorkerOptions.workerSrc = new URL('pdf.worker.js', document.baseURI).href;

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
