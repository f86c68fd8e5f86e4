import { TestBed } from '@angular/core/testing';
import { NetworkProvider } from './network';

describe('network', () => {
  it('is present until the phone says otherwise, and follows it from then on', async () => {
    const network = TestBed.inject(NetworkProvider);
    expect(network.checkNetwork()).toBe(true);

    await vi.waitFor(() => {
      window.dispatchEvent(new Event('offline'));
      expect(network.checkNetwork()).toBe(false);
    });
    window.dispatchEvent(new Event('online'));
    expect(network.online()).toBe(true);
  });
});
