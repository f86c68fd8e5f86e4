import { computed, Directive, inject } from '@angular/core';
import { closer } from '@/providers/screens/navigation';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import { Language, type TextPair } from '@/providers/texts/language';
import { type CorrectableRecord, correctionTypes } from '@/records/requests/correction';

export const pickerTemplate = `<app-record-list [heading]="heading()" [type]="type" (tapped)="getUnregData($event)" />`;

/** Lets the user pick the record of one type that a correction is about. It hands back what such a request needs of it. */
@Directive()
export abstract class RecordPicker {
  readonly close = closer<Partial<CorrectableRecord>>();
  private readonly language = inject(Language);
  private readonly theme = inject(ThemeSettingProvider).activeTheme;

  protected abstract readonly type: number;
  protected abstract readonly title: TextPair;

  // Meant: the light theme has the English title in both languages.
  protected readonly heading = computed(() =>
    this.theme() === 'light-theme' ? this.title[0] : this.language.text(this.title),
  );

  protected getUnregData(record: CorrectableRecord) {
    const { empID, empName, empSyskey, incompleteBatchNo, effectiveDate, timeIn, timeOut, inoutType, inoutSyskey } =
      record;
    return this.close({
      empID,
      empName,
      empSyskey,
      incompleteBatchNo,
      effectiveDate,
      dateIn: requestDay(record.dateIn),
      dateOut: requestDay(record.dateOut),
      ...(this.type === correctionTypes.incomplete ? { timeIn, timeOut } : { inoutType, inoutSyskey }),
    });
  }
}

/** A day "dd/MM/yyyy" as requests carry it. */
function requestDay(shown: string): string {
  const [day, month, year] = shown.trim().split('/');
  return year ? year + month.padStart(2, '0') + day.padStart(2, '0') : shown.trim();
}
