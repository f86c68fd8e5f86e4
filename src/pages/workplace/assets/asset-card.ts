import { Component, input } from '@angular/core';
import { dayAs } from '@/providers/texts/day-as';
import type { AssetSetup } from '@/records/workplace/asset';

/** The employee whose assets show, by key and name. */
export interface AssetHolder {
  syskey: number;
  t2: string;
}

/** A day as "05 Mar 2021"; a text that is no day stays as it is. */
export function assetDay(yyyyMMdd: string): string {
  return dayAs(yyyyMMdd, 'dd MMM yyyy');
}

/** What is known of an asset. What it holds stands beside the asset's day. */
@Component({
  selector: 'app-asset-card',
  template: `
    <header>
      <span class="muted">{{ assetDay(asset().t5) }}</span><ng-content />
    </header>
    <dl>
      @for (fact of facts; track fact.field) {
        <dt>{{ fact.label }}</dt>
        <dd>: {{ asset()[fact.field] }}</dd>
      }
    </dl>
  `,
  styles: `
    :host {
      display: block;
      font-size: var(--app-text-m);
    }

    header {
      display: flex;
      align-items: baseline;
      gap: var(--app-space-m);
    }

    dl {
      display: grid;
      grid-template-columns: max-content minmax(0, 1fr);
      gap: var(--app-space-xs) var(--app-space-m);
      margin: var(--app-space-s) 0 0;
    }

    dt {
      color: var(--app-muted);
    }

    dd {
      margin: 0;
      overflow-wrap: break-word;
    }
  `,
  host: { class: 'uni' },
})
export class AssetCard {
  readonly asset = input.required<AssetSetup>();

  protected readonly assetDay = assetDay;
  protected readonly facts = [
    { label: 'Code', field: 'assetCode' },
    { label: 'Brand', field: 'brand' },
    { label: 'Description', field: 'assetDesc' },
    { label: 'Issued By', field: 'issuedByName' },
  ] as const;
}
