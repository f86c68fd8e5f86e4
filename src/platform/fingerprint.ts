import { Service } from '@angular/core';
import { isPhone } from '@/platform/phone';

/** The phone's fingerprint sensor. In a browser, the sandbox's build asks a question in its place. */
@Service()
export class Fingerprint {
  /** What the phone safely knows its user by; nothing where there is no sensor, or none set up. */
  async available(): Promise<'finger' | 'other' | undefined> {
    if (!isPhone) return SANDBOX ? 'finger' : undefined;
    const { BiometricAuth, BiometryType } = await import('@aparajita/capacitor-biometric-auth');
    const { strongBiometryIsAvailable, biometryTypes } = await BiometricAuth.checkBiometry();
    if (!strongBiometryIsAvailable) return undefined;
    const fingers = [BiometryType.touchId, BiometryType.fingerprintAuthentication];
    return biometryTypes.some((type) => fingers.includes(type)) ? 'finger' : 'other';
  }

  /** Asks for the finger, with nothing else in its place; false also when the user cancels. */
  async verify(reason: string): Promise<boolean> {
    if (!isPhone) return !!SANDBOX && confirm(`${reason}: is this finger recognised?`);
    const { AndroidBiometryStrength, BiometricAuth } = await import('@aparajita/capacitor-biometric-auth');
    return BiometricAuth.authenticate({
      reason,
      cancelTitle: 'Cancel',
      androidBiometryStrength: AndroidBiometryStrength.strong,
    }).then(
      () => true,
      () => false,
    );
  }
}
