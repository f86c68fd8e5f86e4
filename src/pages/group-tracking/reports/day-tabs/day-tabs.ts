import { Component, Directive, input } from '@angular/core';
import type { ChatChannel } from '@/records/chat/chat';
import type { ReportDay } from '@/records/chat/group-tracking';
import { DayTab } from './day-tab';

/** What every tab is opened with: the day, and the group. */
@Directive()
abstract class OfDay {
  readonly report = input.required<ReportDay>();
  readonly chatData = input.required<ChatChannel>();
}

@Component({
  selector: 'page-chat-group-trackingreport',
  imports: [DayTab],
  template: '<app-day-tab verdict="all" [callSite]="50" [report]="report()" [chatData]="chatData()" />',
})
export class ChatGroupTrackingreportPage extends OfDay {}

@Component({
  selector: 'page-chat-group-trackingreport-ok',
  imports: [DayTab],
  template: '<app-day-tab verdict="valid" [callSite]="48" [report]="report()" [chatData]="chatData()" />',
})
export class ChatGroupTrackingreportOkPage extends OfDay {}

@Component({
  selector: 'page-chat-group-trackingreport-invalid',
  imports: [DayTab],
  template: '<app-day-tab verdict="invalid" [callSite]="47" [report]="report()" [chatData]="chatData()" />',
})
export class ChatGroupTrackingreportInvalidPage extends OfDay {}
