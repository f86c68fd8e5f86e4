import { Component, computed, input } from '@angular/core';
import { texts } from '@/providers/texts/language';

/** What a team list tells of a member's day; numbers may come as text. */
interface AttendanceState {
  /** 0 not timed in, 1 timed in, 2 timed out. */
  inoutflag?: number | string;
  /** With a time in: 1 is marked by the letter "H". */
  status?: number | string;
  /** Without a time in: the state of the member's leave, "2" approved, or "6" on a day off. */
  t6?: number | string;
  /** The letter of that state. */
  leaveStatus?: string;
}

const dayOff = { colour: 'none', letter: '', meaning: 'off' } as const;

/** A round mark that tells whether a member of a team is in, out or away. */
@Component({
  selector: 'app-attendance-mark',
  template: '{{ mark()?.letter }}',
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      justify-content: center;
      width: 20px;
      height: 20px;
      border-radius: 50%;
      color: #1a1a1a;
      font-size: 0.75rem;
      font-weight: 600;
    }

    /* A full red one is for somebody who is expected. */
    :host(.off) {
      border: 4px solid var(--app-submitted);
    }
  `,
  host: {
    '[attr.role]': 'mark() && "img"',
    '[attr.aria-label]': 'name()',
    '[class.off]': 'mark() === dayOff',
    '[style.background]': 'mark()?.colour',
  },
})
export class AttendanceMark {
  protected readonly dayOff = dayOff;

  readonly member = input.required<AttendanceState>();

  private readonly textData = texts({
    absent: ['Not timed in', 'အလုပ်မဝင်ရသေး'],
    in: ['Timed in', 'အလုပ်ဝင်ပြီး'],
    leave: ['On leave', 'ခွင့်ယူထား'],
    marked: ['Timed in, H', 'အလုပ်ဝင်ပြီး၊ H'],
    off: ['Off today', 'ယနေ့ နားရက်'],
    out: ['Timed out', 'အလုပ်ဆင်းပြီး'],
  });
  protected readonly mark = computed(() => {
    const { inoutflag, status, t6, leaveStatus = '' } = this.member();
    switch (`${inoutflag}${Number(inoutflag) === 1 ? status : ''}`) {
      case '0':
        if (Number(t6) === 6) return dayOff;
        return Number(t6) === 2
          ? ({ colour: 'var(--app-approved)', letter: leaveStatus, meaning: 'leave' } as const)
          : ({ colour: 'var(--app-submitted)', letter: leaveStatus, meaning: 'absent' } as const);
      case '10':
        return { colour: '#56b056', letter: '', meaning: 'in' } as const;
      case '11':
        return { colour: '#56b056', letter: 'H', meaning: 'marked' } as const;
      case '2':
        return { colour: 'var(--app-rejected)', letter: '', meaning: 'out' } as const;
      default:
        return undefined;
    }
  });
  protected readonly name = computed(() => {
    const mark = this.mark();
    return mark && this.textData()[mark.meaning];
  });
}
