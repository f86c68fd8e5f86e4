import { Directive } from '@angular/core';

/** Makes a text area grow with its text. */
@Directive({ selector: 'ion-textarea[autosize]', host: { 'auto-grow': '' } })
export class AutoHeightDirective {}

/** Makes the message box grow with its text from one line up to 120 px; from there on the text scrolls. */
@Directive({ selector: 'ion-textarea[msgautosize]', host: { 'auto-grow': '', rows: '1' } })
export class MsgautosizeDirective {}
