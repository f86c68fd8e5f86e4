import { inject, Service } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';
import { isPhone } from '@/platform/phone';
import { Setbacks } from '@/platform/setbacks';

/** The package itself would bring a megabyte of scanner for browsers along. */
const scanner = registerPlugin<CapacitorBarcodeScannerPlugin>('CapacitorBarcodeScanner');

const everyFormat = 17;
const backCamera = 1;
const portrait = 1;

const refused = 'OS-PLUG-BARC-0007';

/** Reads QR codes and barcodes with the camera. */
@Service()
export class QrScanner {
  private readonly setbacks = inject(Setbacks);

  /** The text of the code; fails when the user leaves the scanner or refuses the camera. The sandbox has it typed. */
  async scan(): Promise<string | undefined> {
    if (!isPhone) return (SANDBOX && prompt('Text of the scanned code')) || undefined;
    try {
      const { ScanResult } = await scanner.scanBarcode({
        hint: everyFormat,
        cameraDirection: backCamera,
        scanOrientation: portrait,
        scanInstructions: ' ',
        scanButton: false,
        scanText: ' ',
      });
      return ScanResult;
    } catch (failure) {
      if ((failure as { code?: string }).code === refused) this.setbacks.tell('camera');
      throw failure;
    }
  }
}
