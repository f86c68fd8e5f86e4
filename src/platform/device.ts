import { Service } from '@angular/core';
import { platformName } from '@/platform/phone';

export interface DeviceInfo {
  /** The phone's own id, which a sign-in is bound to; in a browser a random one that it keeps. */
  id: string;
  /** The model as the phone names it, such as "iPhone13,4". */
  model: string;
}

/** Which phone this is. */
@Service()
export class Device {
  /** Stands in until the app ends where a full browser keeps no id. */
  private passingId?: string;

  async info(): Promise<DeviceInfo> {
    const { Device: phone } = await import('@capacitor/device');
    const known = phone.getId().catch(() => ({ identifier: (this.passingId ??= crypto.randomUUID()) }));
    const [{ identifier }, { model }] = await Promise.all([known, phone.getInfo()]);
    return { id: identifier, model };
  }
}

/** Whether the phone runs an Android older than the one given. */
export async function isAndroidBefore(version: number): Promise<boolean> {
  if (platformName !== 'android') return false;
  const { Device: phone } = await import('@capacitor/device');
  return parseInt((await phone.getInfo()).osVersion) < version;
}
