import { Service } from '@angular/core';

export interface DeviceInfo {
  /** The phone's own id, which a sign-in is bound to; in a browser a random one that it keeps. */
  id: string;
  /** The model as the phone names it, such as "iPhone13,4". */
  model: string;
}

/** Which phone this is. */
@Service()
export class Device {
  async info(): Promise<DeviceInfo> {
    const { Device: phone } = await import('@capacitor/device');
    const [{ identifier }, { model }] = await Promise.all([phone.getId(), phone.getInfo()]);
    return { id: identifier, model };
  }
}
