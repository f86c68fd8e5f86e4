import { Component, computed, inject, linkedSignal, output } from '@angular/core';
import { ActionFooter, type FooterAction } from '@/components/menus/action-footer';
import { Attendance } from '@/providers/attendance/attendance';
import { HomeData } from '@/providers/menus/home-data';
import { Language, texts } from '@/providers/texts/language';
import type { MenuItem } from '@/records/home/menu';

/** The actions that the server offers at the foot of the home screen, the next time in or out before all others. */
@Component({
  selector: 'app-home-footer',
  imports: [ActionFooter],
  template: '<app-action-footer [rows]="rows()" />',
  styles: ':host { display: contents }',
})
export class HomeFooter {
  private readonly attendance = inject(Attendance);
  private readonly data = inject(HomeData);
  private readonly language = inject(Language);

  readonly itemTapped = output<MenuItem>();

  private readonly textData = texts({ in: ['Time In', 'ဝင်'], out: ['Time Out', 'ထွက်'] });
  /**
   * True while the second row shows. The first one comes back as the server is asked, not seconds later with its answer, when
   * a finger may be on its way. What is asked again and again without a connection moves nothing.
   */
  private readonly morebtn = linkedSignal<boolean, boolean>({
    source: () => this.data.isAsking() && this.data.reachable(),
    computation: (begins, last) => !begins && !!last?.value,
  });

  protected readonly rows = computed(() => {
    const { data1, data2 } = this.data.footer();
    const items = this.morebtn() && data2.length > 0 ? data2 : data1;
    return items.length > 0 ? [items.map((item) => this.action(item))] : [];
  });
  /** Times can be recorded once the server has told how the day stands. */
  private readonly ready = computed(() => this.data.answered() && !this.attendance.busy());

  private action(item: MenuItem): FooterAction {
    return {
      label: this.label(item),
      icon: this.icon(item),
      next: item.t3 === 'ios-pin' ? this.attendance.next() : undefined,
      disabled: this.isDisabled(item),
      run: () => this.clickFooterItems(item),
    };
  }

  private label(item: MenuItem): string {
    const next = item.t3 === 'ios-pin' && this.attendance.next();
    return next ? this.textData()[next] : this.language.label(item);
  }

  /** The one entry whose icon the server does not name. */
  private icon({ t1, t3 }: MenuItem): string {
    return t1 === 'Facilities' ? 'hardware-chip-outline' : t3;
  }

  private isDisabled({ t3 }: MenuItem): boolean {
    return t3 === 'ios-pin' ? !this.ready() : t3 === 'ios-locate-outline' && this.attendance.busy();
  }

  private clickFooterItems(item: MenuItem) {
    if (item.t3 === 'ios-more-outline') this.morebtn.update((second) => !second);
    else this.itemTapped.emit(item);
  }
}
