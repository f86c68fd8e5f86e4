import { Component, DestroyRef, inject, input, type OnInit, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { AddButton } from '@/components/lists/add-button';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Events } from '@/providers/events';
import type { PagedList } from '@/providers/lists/paged-list';
import { onReopening } from '@/providers/screens/reopening';
import { type SetupKind, titleOf } from './setup-kinds';

/** How many rows each of these lists asks for at a time. */
export const pageSize = 10;

/** The screen of a list that an administrator keeps. It begins again whenever its form has changed something. */
@Component({
  selector: 'app-setup-list',
  templateUrl: './setup-list.html',
  styles: ':host { display: contents } p { white-space: pre-line }',
  imports: [AddButton, IonContent, IonItem, IonLabel, IonList, ListStatus, LoadMore, TitleBar],
})
export class SetupList<R extends { syskey: number; t1: string }> implements OnInit {
  private readonly events = inject(Events);
  private readonly owner = inject(DestroyRef);

  readonly kind = input.required<SetupKind>();
  readonly list = input.required<PagedList<R>>();
  /** What stands under a row's code. */
  readonly lines = input.required<(row: R) => string[]>();

  /** The form is to open with a row, or empty. */
  readonly gotoDetail = output<R | undefined>();

  protected readonly title = titleOf(this.kind);

  constructor() {
    onReopening(() => this.list().catchUp());
  }

  ngOnInit() {
    void this.list().reload();
    this.events.on(this.kind().changed, this.list().reload, this.owner);
  }
}
