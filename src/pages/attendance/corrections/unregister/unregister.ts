import { Component } from '@angular/core';
import { RecordList } from '@/pages/attendance/corrections/record-list';
import { pickerTemplate, RecordPicker } from '@/pages/attendance/corrections/record-picker';
import { correctionTypes } from '@/records/requests/correction';

/** Picks one of the user's times that were taken at no registered place. */
@Component({ selector: 'page-unregister', imports: [RecordList], template: pickerTemplate })
export class UnregisterPage extends RecordPicker {
  protected readonly type = correctionTypes.unregistered;
  protected readonly title = ['Unregister', 'နေရာမမှန်'] as const;
}
