import { Component, computed, inject, input, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { add, documentTextOutline } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { AssetCard, assetDay, type AssetHolder } from '@/pages/workplace/assets/asset-card';
import { Assets, size } from '@/pages/workplace/assets/assets';
import { Events } from '@/providers/events';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import type { AssetAssignment, AssetSetup } from '@/records/workplace/asset';

/** The assets that were issued to one employee, each with what the employee has noted about it. */
@Component({
  selector: 'page-asset-assignment-modify',
  imports: [AssetCard, IonButton, IonContent, IonIcon, IonItem, IonLabel, ListStatus, LoadMore, StoredPhoto, TitleBar],
  template: `
    <app-title-bar [text]="isOthers() ? dataorg().t2 : user.userName" />
    <ion-content>
      <app-list-status [list]="assets" [none]="textData().none" />
      @for (asset of assets.drawn.rows(); track asset.syskey) {
        <section class="card">
          <h2 class="uni"><ion-icon [icon]="icons.documentTextOutline" aria-hidden="true" />{{ asset.t2 }}</h2>
          <app-asset-card [asset]="asset" />
          @if (!isOthers()) {
            <ion-button fill="clear" (click)="open(asset)"
              ><ion-icon slot="start" [icon]="icons.add" aria-hidden="true" />Add</ion-button
            >
          }
          @for (row of asset.assetAssignmentDataset.datalist; track row.syskey) {
            <ion-item button detail lines="none" (click)="open(asset, row)">
              <app-stored-photo
                slot="start"
                form="assetAssignment"
                fallback="assets/defaultImage.png"
                [name]="row.t5.split('||')[0]"
              />
              <ion-label class="uni">
                <h3>{{ assetDay(row.t3) }}</h3>
                <p>{{ row.t2 }}</p>
              </ion-label>
            </ion-item>
          }
        </section>
      }
      <app-load-more [pages]="assets.drawn" [saysEnd]="hasEnded()" />
    </ion-content>
  `,
  styles: `
    section {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      padding: 0;
      overflow: clip;
    }

    .card h2 {
      position: sticky;
      top: 0;
      z-index: 2;
      display: flex;
      align-items: center;
      gap: var(--app-space-s);
      margin: 0;
      padding: var(--app-space-m) var(--app-space-l);
      background: var(--app-band);
      font-size: 1rem;
      line-height: normal;
    }

    app-asset-card {
      padding: var(--app-space-m) var(--app-space-l);
    }

    ion-button {
      justify-self: end;
      margin: calc(-1 * var(--app-space-m)) var(--app-space-s) 0;
    }

    ion-item {
      border-top: 1px solid var(--app-line);
    }

    app-stored-photo {
      width: 48px;
      height: 48px;
      margin-inline-end: var(--app-space-m);
      border-radius: calc(var(--app-radius) / 2);
    }

    ion-label p {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class AssetAssignmentModifyPage implements OnInit {
  private readonly issued = inject(Assets);
  private readonly navigation = inject(Navigation);
  protected readonly user = inject(Session).user()!;

  readonly dataorg = input.required<AssetHolder>();
  /** The same employee's key, which the member's screen hands to all that it opens. */
  readonly empsk = input<number>();

  protected readonly textData = texts({ none: noResultFound });
  protected readonly icons = { add, documentTextOutline };
  protected readonly assetDay = assetDay;
  protected readonly isOthers = computed(() => this.dataorg().syskey !== this.user.empSK);

  protected readonly assets = new PagedList(
    (page, callSite) => this.issued.page(this.dataorg().syskey, page, callSite),
    { key: 'syskey', callSite: 23 },
  );
  protected readonly hasEnded = computed(() => {
    const { rows, drawn, isLoading, failed } = this.assets;
    return rows().length > size && !drawn.more() && !isLoading() && !failed();
  });

  constructor() {
    inject(Events).on('getAssetModifyList', () => void this.assets.reload());
  }

  ngOnInit() {
    void this.assets.reload();
  }

  /** Opens a record of an asset, or a new one. */
  protected open(setupData: AssetSetup, data?: AssetAssignment) {
    return this.navigation.push('AssetAssignmentPage', {
      setupData,
      data,
      dataorg: this.dataorg(),
      orgflag: this.isOthers(),
    });
  }
}
