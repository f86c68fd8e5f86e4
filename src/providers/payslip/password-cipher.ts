import 'node-forge/lib/des.js';
import forge from 'node-forge/lib/forge.js';

/** A payslip password as the tenant server reads it: TripleDES in ECB mode with PKCS#7 padding, in Base64. */
export function encipher(password: string, keyText: string): string {
  const cipher = forge.cipher.createCipher('3DES-ECB', bytesOf(keyText).slice(0, 24));
  cipher.start();
  cipher.update(forge.util.createBuffer(bytesOf(password)));
  cipher.finish();
  return btoa(cipher.output.getBytes());
}

/** The UTF-8 bytes of a text, one character for each. */
function bytesOf(text: string): string {
  return String.fromCharCode(...new TextEncoder().encode(text));
}
