import { inject, Service } from '@angular/core';
import { findRow } from '@/providers/lists/find-row';
import type { Page } from '@/providers/lists/paged-list';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { list, number, record } from '@/records/reader';
import { type AssetSetup, assetSetup } from '@/records/workplace/asset';

/** How many assets a page has. */
export const size = 10;
const reply = record({ dataList: list(assetSetup), totalCount: number });

/** The assets that were issued to employees, each with what its holder has noted about it. */
@Service()
export class Assets {
  private readonly server = inject(TenantServer);

  /** A page of an employee's assets, counted from 0. Without a `callSite` a failure is not told. */
  async page(holder: number, page: number, callSite?: CallSite): Promise<Page<AssetSetup> | undefined> {
    const fields = { n1: holder, pager: { current: page + 1, size } };
    const asking = { reply, callSite };
    const answer = await this.server.readRows('serviceAssetAssignment/searchAssetSetupData', fields, asking);
    if (!answer) return undefined;
    const { dataList: rows, totalCount } = answer;
    return { rows, more: rows.length > 0 && (page + 1) * size < totalCount };
  }

  /** One asset as its server has it now; fails when that can't be read. */
  read(holder: number, syskey: number): Promise<AssetSetup | undefined> {
    const read = async (page: number) => {
      const answer = await this.page(holder, page);
      if (!answer) throw new Error('Nobody knows what was noted about the asset');
      return answer;
    };
    return findRow(read, (asset) => asset.syskey === syskey);
  }
}
