import { Component } from '@angular/core';
import { DayTab } from './day-tab';

@Component({
  selector: 'page-chat-group-trackingreport',
  imports: [DayTab],
  template: '<app-day-tab verdict="all" [callSite]="50" />',
})
export class ChatGroupTrackingreportPage {}

@Component({
  selector: 'page-chat-group-trackingreport-ok',
  imports: [DayTab],
  template: '<app-day-tab verdict="valid" [callSite]="48" />',
})
export class ChatGroupTrackingreportOkPage {}

@Component({
  selector: 'page-chat-group-trackingreport-invalid',
  imports: [DayTab],
  template: '<app-day-tab verdict="invalid" [callSite]="47" />',
})
export class ChatGroupTrackingreportInvalidPage {}
