import type { PreferencesPlugin } from '@capacitor/preferences';
import type { Native, Phone } from './native.ts';

/** What the secure storage's own code asks of its native side. */
interface SecureStorage {
  internalSetItem(options: { prefixedKey: string; data: string }): Promise<void>;
  internalGetItem(options: { prefixedKey: string }): Promise<{ data: string | null }>;
  internalRemoveItem(options: { prefixedKey: string }): Promise<{ success: boolean }>;
  internalClearItemsWithPrefix(options: { prefix: string }): Promise<void>;
  internalGetPrefixedKeys(options: { prefix: string }): Promise<{ keys: string[] }>;
  setSynchronizeKeychain(options: { sync: boolean }): Promise<void>;
}

/** The key-value stores. Both outlive the app. */
export function storage({ stores: { preferences: values, secrets } }: Phone) {
  const Preferences: Native<PreferencesPlugin> = {
    get: ({ key }) => ({ value: values.get(key) ?? null }),
    set: ({ key, value }) => void values.set(key, value),
    remove: ({ key }) => void values.delete(key),
    keys: () => ({ keys: [...values.keys()] }),
    clear: () => values.clear(),
  };

  const beginningWith = (prefix: string) => [...secrets.keys()].filter((key) => key.startsWith(prefix));
  const SecureStorage: Native<SecureStorage> = {
    internalSetItem: ({ prefixedKey, data }) => void secrets.set(prefixedKey, data),
    internalGetItem: ({ prefixedKey }) => ({ data: secrets.get(prefixedKey) ?? null }),
    internalRemoveItem: ({ prefixedKey }) => ({ success: secrets.delete(prefixedKey) }),
    internalClearItemsWithPrefix: ({ prefix }) => beginningWith(prefix).forEach((key) => secrets.delete(key)),
    internalGetPrefixedKeys: ({ prefix }) => ({ keys: beginningWith(prefix) }),
    setSynchronizeKeychain: () => undefined,
  };
  return { Preferences, SecureStorage };
}
