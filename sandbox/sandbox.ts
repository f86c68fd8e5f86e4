import * as areas from './areas/index.ts';
import { attendance, attendanceRules } from './company/attendance/attendance.ts';
import { World } from './company/world.ts';

export type { Answer, Body, Reply } from './company/world.ts';
export { Unreachable } from './engine/exchange.ts';

/** The servers that the app talks to, in memory: what is saved through them is read back from them. */
export class Sandbox extends World {
  constructor(origin?: string) {
    super(origin);
    for (const area of Object.values(areas)) {
      for (const [operation, answer] of Object.entries(area(this))) this.on(operation, answer);
    }
  }

  get attendance() {
    return attendance(this);
  }

  get rules() {
    return attendanceRules(this);
  }
}
