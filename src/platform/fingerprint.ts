import { Service } from '@angular/core';
import { isPhone } from '@/platform/phone';

/** The phone's fingerprint sensor. In a browser, the sandbox's build asks a question in its place. */
@Service()
export class Fingerprint {
  /** Whether the phone has a sensor that safely knows its user's fingers. */
  async available(): Promise<boolean> {
    if (!isPhone) return !!SANDBOX;
    const { BiometricAuth, BiometryType } = await import('@aparajita/capacitor-biometric-auth');
    const { strongBiometryIsAvailable, biometryTypes } = await BiometricAuth.checkBiometry();
    const fingers = [BiometryType.touchId, BiometryType.fingerprintAuthentication];
    return strongBiometryIsAvailable && biometryTypes.some((type) => fingers.includes(type));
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
