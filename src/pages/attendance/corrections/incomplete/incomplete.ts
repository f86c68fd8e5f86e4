import { Component } from '@angular/core';
import { RecordList } from '@/pages/attendance/corrections/record-list';
import { pickerTemplate, RecordPicker } from '@/pages/attendance/corrections/record-picker';
import { correctionTypes } from '@/records/requests/correction';

/** Picks one of the user's records that lack a time. */
@Component({ selector: 'page-incomplete', imports: [RecordList], template: pickerTemplate })
export class IncompletePage extends RecordPicker {
  protected readonly type = correctionTypes.incomplete;
  protected readonly title = ['Incomplete', 'မပြည့်စုံ'] as const;
}
