import { Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { listOutline } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { NoData } from '@/components/lists/no-data';
import { DocumentOpener } from '@/pages/learning/documents/document-opener';
import { documentLists, type DocumentSection } from '@/pages/learning/documents/sections';
import { FoldOut } from '@/pages/learning/fold-out';
import { growingList } from '@/providers/lists/growing-list';
import { onReopening } from '@/providers/screens/reopening';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';

/** My Docs: the tenant's and the user's own documents, in sections of which one is open. */
@Component({
  selector: 'page-handbooklist',
  imports: [
    BusySpinner,
    FoldOut,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonProgressBar,
    ListStatus,
    LoadMore,
    NoData,
    Spoken,
    TitleBar,
  ],
  providers: [DocumentOpener],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      <app-busy-spinner [busy]="isLoading() || opener.isOpening()" />
      @if (opener.progress(); as share) {
        <ion-progress-bar slot="fixed" [attr.aria-label]="'Downloading' | spoken" [value]="share" />
      }
      @for (section of sections(); track section.key) {
        <app-fold-out
          class="card"
          [heading]="section.name"
          [open]="shown() === section.key"
          (openChange)="shown.set($event ? section.key : undefined)"
        >
          <img slot="start" src="assets/mydocs.png" alt="" width="32" height="32" />
          @if (section.rows().length > 0) {
            @if (section.failed()) {
              <app-list-status [list]="section" />
            }
            <ion-list>
              @for (row of shown() === section.key ? drawn.rows() : []; track $index) {
                <ion-item button detail="false" (click)="opener.viewFile(section.kind, row)">
                  <ion-icon slot="start" [icon]="icon" aria-hidden="true" />
                  <ion-label class="uni">
                    <div>{{ row.text }}</div>
                    @if (row.isNamesake) {
                      <p>{{ row.filename }}</p>
                    }
                  </ion-label>
                </ion-item>
              }
            </ion-list>
            <app-load-more [pages]="drawn" />
          } @else if (!section.isLoading()) {
            <app-no-data
              text="No result found"
              [failed]="section.failed()"
              [refusal]="section.refusal()"
              [retry]="section.reload"
            />
          }
        </app-fold-out>
      }
    </ion-content>
  `,
  styles: `
    ion-progress-bar {
      top: 0;
      height: 6px;
    }

    ion-item {
      font-size: var(--app-text-m);
    }

    ion-icon {
      margin-inline: var(--app-space-xs) var(--app-space-l);
    }

    app-no-data {
      padding: var(--app-space-l);
    }
  `,
})
export class HandbooklistPage {
  protected readonly opener = inject(DocumentOpener);

  /** The sections to show; without any, those that everybody has. */
  readonly menu = input<DocumentSection[]>([
    { key: 1, name: 'Regulations' },
    { key: 2, name: 'Others' },
  ]);

  protected readonly textData = texts({ title: ['My Docs', 'စာရွက်စာတမ်း'] });
  protected readonly icon = listOutline;
  /** The key of the open section. */
  protected readonly shown = signal<number | undefined>(undefined);

  private readonly lists = documentLists(inject(Session).user()!.userId);
  protected readonly sections = computed(() =>
    this.menu().flatMap((section) => {
      const list = this.lists[section.key];
      return list && (!section.ifAny || list.rows().length > 0) ? [{ ...section, ...list }] : [];
    }),
  );
  /** The rows of the open section. */
  protected readonly drawn = growingList(
    computed(
      () =>
        this.sections()
          .find(({ key }) => key === this.shown())
          ?.rows() ?? [],
    ),
    { question: this.shown },
  );
  protected readonly isLoading = computed(() => this.menu().some(({ key }) => this.lists[key]?.isLoading()));

  constructor() {
    onReopening(() => Object.values(this.lists).forEach((list) => list?.catchUp()));
  }
}
