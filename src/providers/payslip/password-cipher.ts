import 'node-forge/lib/des.js';
import forge from 'node-forge/lib/forge.js';

const keyLength = 24;

/** False for a text that is too short, as in a build that was given none. */
export function isKey(keyText: string): boolean {
  return bytesOf(keyText).length >= keyLength;
}

/** A payslip password as the tenant server reads it: TripleDES in ECB mode with PKCS#7 padding, in Base64. */
export function encipher(password: string, keyText: string): string {
  const cipher = forge.cipher.createCipher('3DES-ECB', bytesOf(keyText).slice(0, keyLength));
  cipher.start();
  cipher.update(forge.util.createBuffer(bytesOf(password)));
  cipher.finish();
  return btoa(cipher.output.getBytes());
}

/** The UTF-8 bytes of a text, one character for each. */
function bytesOf(text: string): string {
  return String.fromCharCode(...new TextEncoder().encode(text));
}
