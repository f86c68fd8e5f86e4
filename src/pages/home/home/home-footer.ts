import { Component, computed, inject, linkedSignal, output } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { AppIcon } from '@/components/menus/app-icon';
import { LoadingBar } from '@/components/frame/loading-bar';
import { Attendance } from '@/providers/attendance/attendance';
import { HomeData } from '@/providers/menus/home-data';
import { Language, texts } from '@/providers/texts/language';
import type { MenuItem } from '@/records/menu';

/** The actions that the server offers at the foot of the home screen, the next time in or out before all others. */
@Component({
  selector: 'app-home-footer',
  templateUrl: './home-footer.html',
  styleUrl: './home-footer.css',
  imports: [AppIcon, IonFooter, LoadingBar],
})
export class HomeFooter {
  private readonly attendance = inject(Attendance);
  private readonly data = inject(HomeData);
  private readonly language = inject(Language);

  readonly itemTapped = output<MenuItem>();

  private readonly textData = texts({ in: ['Time In', 'ဝင်'], out: ['Time Out', 'ထွက်'] });
  /** True while the second row shows; each answer of the server brings the first one back. */
  private readonly morebtn = linkedSignal({ source: this.data.footer, computation: () => false });

  protected readonly next = this.attendance.next;
  protected readonly items = computed(() => this.data.footer()[this.morebtn() ? 'data2' : 'data1']);
  /** Times can be recorded once the server has told how the day stands. */
  protected readonly ready = computed(() => this.data.answered() && !this.attendance.busy());

  protected label(item: MenuItem): string {
    const next = item.t3 === 'ios-pin' && this.next();
    return next ? this.textData()[next] : this.language.label(item);
  }

  /** The one entry whose icon the server does not name. */
  protected icon({ t1, t3 }: MenuItem): string {
    return t1 === 'Facilities' ? 'hardware-chip-outline' : t3;
  }

  protected isDisabled({ t3 }: MenuItem): boolean {
    return t3 === 'ios-pin' ? !this.ready() : t3 === 'ios-locate-outline' && this.attendance.busy();
  }

  protected clickFooterItems(item: MenuItem) {
    if (item.t3 === 'ios-more-outline') this.morebtn.update((second) => !second);
    else this.itemTapped.emit(item);
  }
}
