import { DestroyRef, inject, injectAsync, type ProviderToken } from '@angular/core';

/** Injects a service whose code comes when it is first needed. Once the app has ended, whoever waits goes no further. */
export function onDemand<T>(load: () => Promise<ProviderToken<T>>): () => Promise<T> {
  const app = inject(DestroyRef);
  const service = injectAsync(load);
  return () =>
    service().catch((failure: unknown) =>
      app.destroyed ? new Promise<never>(() => undefined) : Promise.reject(failure),
    );
}
