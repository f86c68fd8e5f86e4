import { computed, inject } from '@angular/core';
import { needed } from '@/providers/forms/needed';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { list, record } from '@/records/reader';
import { type ClaimTypeEntry, claimTypeEntry, currencyEntry, type OvertimeRow } from '@/records/requests/overtime';

const typesReply = record({ data: list(claimTypeEntry) });
const currenciesReply = record({ datalist: list(currencyEntry) });

/** The types that a claim can have. A stored one names its type, whose key only this list tells. */
export function claimTypes(claim: () => OvertimeRow | undefined, chosen: () => number) {
  const overlays = inject(Overlays);
  const server = inject(TenantServer);
  const source = needed({
    read: async () =>
      (await server.readOrTell('serviceOvertime/getClaimTypelist', {}, { reply: typesReply, callSite: 287 }))?.data,
    isNews: () => !claim() && !chosen(),
  });
  const types = computed(() => source.value() ?? []);

  /** Until the user chooses a type, a stored claim has its own and a new one the first. */
  const preset = computed(() => types().find(({ t2 }) => !claim() || t2 === claim()?.type)?.syskey ?? 0);
  /** The claim's type. Until the list has it, nothing is known of it but a stored claim's name for it. */
  const current = computed((): ClaimTypeEntry => {
    const key = chosen() || preset();
    return types().find(({ syskey }) => syskey === key) ?? claimTypeEntry({ t2: claim()?.type });
  });
  return {
    source,
    all: types,
    preset,
    current,
    /** The type with its key; nothing for one that the list does not have, which the user has been told. */
    async known(): Promise<ClaimTypeEntry | undefined> {
      if (current().syskey) return current();
      await overlays.toast('Please choose claim type.');
      return undefined;
    },
  };
}

/** The currencies that a claim can have; that of a stored one is among them from the start. */
export function currencies(claim: () => OvertimeRow | undefined, chosen: () => number) {
  const server = inject(TenantServer);
  const asking = { reply: currenciesReply, callSite: 288 };
  const source = needed({
    /** A tenant may have none. */
    read: async (_, again) =>
      (await server.readOrTell('serviceOvertime/getcurrencylist', {}, { ...asking, ...again }))?.datalist,
    isNews: (entries) => !claim() && entries.length > 0 && !chosen(),
  });
  return {
    source,
    /** A new claim is in kyats until the user chooses another currency. */
    preset: computed(() => (claim() ? 0 : (source.value()?.find(({ t1 }) => t1 === 'MMK')?.syskey ?? 0))),
    entries: computed(() => {
      const entries = (source.value() ?? []).map(({ t1, syskey }) => ({ name: t1, data: syskey }));
      const { n4, currency = '' } = claim() ?? {};
      return n4 && !entries.some(({ data }) => data === n4) ? [{ name: currency, data: n4 }, ...entries] : entries;
    }),
  };
}
