import { inject, Service } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';
import { isPhone } from '@/platform/phone';
import { Setbacks } from '@/platform/setbacks';

/** The package itself would bring a megabyte of scanner for browsers along. */
const scanner = registerPlugin<CapacitorBarcodeScannerPlugin>('CapacitorBarcodeScanner');

/** What the camera looks for, by the plugin's numbers. */
const formats = { qr: 0, every: 17 };
const backCamera = 1;
const portrait = 1;

const cancelled = 'OS-PLUG-BARC-0006';
const refused = 'OS-PLUG-BARC-0007';

/** Reads QR codes and barcodes with the camera. */
@Service()
export class QrScanner {
  private readonly setbacks = inject(Setbacks);

  /**
   * The text of a QR code, or of a code of any kind, whichever is asked for; fails without one, and the user knows why.
   * The sandbox has it typed.
   */
  async scan(format: keyof typeof formats): Promise<string | undefined> {
    if (!isPhone) return (SANDBOX && prompt('Text of the scanned code')) || undefined;
    try {
      const { ScanResult } = await scanner.scanBarcode({
        hint: formats[format],
        cameraDirection: backCamera,
        scanOrientation: portrait,
        scanInstructions: ' ',
        scanButton: false,
        scanText: ' ',
      });
      return ScanResult;
    } catch (failure) {
      const { code } = failure as { code?: string };
      if (code !== cancelled) this.setbacks.tell(code === refused ? 'camera' : 'failure');
      throw failure;
    }
  }
}
