import { type PromiseResourceOptions, resource as angularResource, type ResourceRef } from '@angular/core';
import { SessionEnded } from '@/providers/session/session';

/**
 * Angular's `resource`, for a screen that its user leaves with their session: it has no answer then. Left to itself, it
 * would fail wherever its value is read, and with it the drawing of the next screen.
 */
export function resource<T, R>(options: PromiseResourceOptions<T, R> & { defaultValue: NoInfer<T> }): ResourceRef<T>;
export function resource<T, R>(options: PromiseResourceOptions<T, R>): ResourceRef<T | undefined>;
export function resource<T, R>(options: PromiseResourceOptions<T, R>): ResourceRef<T | undefined> {
  const loader: typeof options.loader = async (asking) => {
    try {
      return await options.loader(asking);
    } catch (failure) {
      if (failure instanceof SessionEnded) return options.defaultValue as T;
      throw failure;
    }
  };
  return angularResource({ ...options, loader });
}
