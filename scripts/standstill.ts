import type { Reporter, TestCase, TestModule } from 'vitest/node';

/** How long no test of any page may end. Each has a limit of its own, which is shorter, but counts in the page. */
const patience = 5 * 60_000;

/** How the tests end when a page has frozen. */
export const frozen = 75;

/**
 * Ends the tests when a page has frozen, and tells where: Vitest would wait for it for ever. Chromium does it by itself at
 * times, on a busy machine: its page waits for its painting, which waits for the page.
 */
export class Standstill implements Reporter {
  private readonly underWay = new Map<TestModule, string>();
  private limit?: ReturnType<typeof setTimeout>;

  onTestModuleStart(file: TestModule): void {
    this.underWay.set(file, 'its start');
    this.goesOn();
  }

  onTestCaseResult(test: TestCase): void {
    this.underWay.set(test.module, `"${test.fullName}"`);
    this.goesOn();
  }

  onTestModuleEnd(file: TestModule): void {
    this.underWay.delete(file);
  }

  onTestRunEnd(): void {
    clearTimeout(this.limit);
  }

  private goesOn(): void {
    clearTimeout(this.limit);
    this.limit = setTimeout(() => {
      for (const [file, last] of this.underWay) console.error(`✗ ${file.relativeModuleId} stands still after ${last}`);
      process.exit(frozen);
    }, patience);
  }
}
