import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { openScreen } from '@/testing/open-screen';

describe('Overlays', () => {
  it('closes a toast when the user goes on, but not with the screen that said it as it closed', async () => {
    const { page } = await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    await navigation.push('ThemePage');

    await TestBed.inject(Overlays).toast('Saved.', 60_000);
    await navigation.pop();
    await expect.element(page.getByText('Saved.')).toBeVisible();
    const room = () =>
      document.querySelector('ion-footer')!.getBoundingClientRect().top -
      page.getByText('Saved.').element().getBoundingClientRect().bottom;
    await expect.poll(room).toBeGreaterThan(0);

    await new Promise((resolve) => setTimeout(resolve, 1100));
    await expect.element(page.getByText('Saved.')).toBeVisible();
    await navigation.push('ThemePage');
    await expect.element(page.getByText('Saved.')).not.toBeInTheDocument();
  });

  it('shows toasts that come together one above the other, the same one once, and lets them sink as the lower ones go', async () => {
    const { page } = await openScreen('ThemePage');
    const overlays = TestBed.inject(Overlays);
    await Promise.all(['Recorded.', 'No photo.', 'No photo.'].map((message) => overlays.toast(message, 60_000)));
    const box = (message: string) => page.getByText(message).element().getBoundingClientRect();
    await expect.poll(() => box('Recorded.').top - box('No photo.').bottom).toBeGreaterThan(0);

    const lowest = box('Recorded.').bottom;
    await document.querySelector('ion-toast')!.dismiss();
    await expect.poll(() => box('No photo.').bottom).toBeCloseTo(lowest);
  });

  it('leaves the buttons of a small window free, not those that it covers', async () => {
    const { page } = await openScreen('HomePage');
    await expect.poll(() => document.querySelector('ion-footer')).not.toBeNull();
    await TestBed.inject(Overlays).toast('Not found.', 60_000);
    const foot = () => page.getByText('Not found.').element().getBoundingClientRect().bottom;
    const overTheFooter = foot();
    void TestBed.inject(Navigation).dialog('ThemePage');
    await expect.poll(foot).toBeGreaterThan(overTheFooter);
    await document.querySelector('ion-modal')!.dismiss();
    const room = () => document.querySelector('ion-footer')!.getBoundingClientRect().top - foot();
    await expect.poll(room).toBeGreaterThan(0);
  });

  it('leaves the choices free that open at the foot of the screen', async () => {
    const { page } = await openScreen('ThemePage');
    const overlays = TestBed.inject(Overlays);
    await overlays.toast('Saved.', 60_000);
    const choice = overlays.choose([{ text: 'Take Picture', value: 'photo' }], 'Cancel');
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect(choice).resolves.toBeUndefined();
  });

  it('leaves the buttons free that another one opens above itself', async () => {
    const { page } = await openScreen('RequestleavePage');
    await TestBed.inject(Overlays).toast('Saved.', 60_000);
    const bottom = () => page.getByText('Saved.').element().getBoundingClientRect().bottom;
    const atRest = bottom();
    const more = page.getByRole('button', { name: 'More' });
    await more.click();
    const top = () => document.querySelector('ion-fab-list')!.getBoundingClientRect().top;
    await expect.poll(() => top() - bottom()).toBeGreaterThan(0);
    await more.click();
    await expect.poll(bottom).toBeCloseTo(atRest);
  });

  it('leaves the buttons free that come with another tab', async () => {
    const { page } = await openScreen('AttendTrackingTabPage');
    await page.getByRole('tab', { name: 'Time In/Out' }).click({ force: true });
    await TestBed.inject(Overlays).toast('Updated.', 60_000);
    await page.getByRole('tab', { name: 'Events' }).click({ force: true });
    const event = page.getByRole('button', { name: 'Event', exact: true });
    await expect.element(event).toBeVisible();
    const bottom = () => page.getByText('Updated.').element().getBoundingClientRect().bottom;
    await expect.poll(() => event.element().getBoundingClientRect().top - bottom()).toBeGreaterThan(0);
  });

  it('holds up nobody with a toast that can not show', async () => {
    const { page } = await openScreen('ThemePage');
    const overlays = TestBed.inject(Overlays);
    await overlays.toast('First.');
    const { prototype } = customElements.get('ion-toast') as unknown as { prototype: HTMLIonToastElement };
    vi.spyOn(prototype, 'present').mockReturnValueOnce(new Promise(() => undefined));
    await overlays.toast('Stuck.');
    await overlays.toast('Not saved.');
    await expect.element(page.getByText('Not saved.')).toBeVisible();
  });

  it('keeps no question whose reason ends while it is drawn', async () => {
    await openScreen('ThemePage');
    const reason = new AbortController();
    const answer = TestBed.inject(Overlays).alert({ title: 'Leave?', until: reason.signal }, ['Yes']);
    reason.abort();
    expect(await answer).toBeUndefined();
    expect(document.querySelector('ion-alert')).toBeNull();
  });

  it('uncovers the screen on the back button, and only then leaves it', async () => {
    const { page } = await openScreen('HomePage');
    await TestBed.inject(Navigation).push('ThemePage');
    const goBack = () => document.dispatchEvent(new Event('backbutton'));
    let finish!: () => void;
    const work = TestBed.inject(Overlays).during(new Promise<void>((resolve) => (finish = resolve)));
    await expect.element(page.getByText('Please wait...')).toBeVisible();

    goBack();
    await expect.element(page.getByText('Please wait...')).not.toBeInTheDocument();
    await expect.element(page.getByText('Choose Your Theme')).toBeVisible();
    finish();
    await work;
    goBack();
    await expect.element(page.getByText('Choose Your Theme')).not.toBeInTheDocument();
  });

  it('leaves the back button to what it covers with a toast', async () => {
    const { page } = await openScreen('HomePage');
    const [navigation, overlays] = [TestBed.inject(Navigation), TestBed.inject(Overlays)];
    await navigation.push('ThemePage');
    for (const [shown, ask] of [
      ['ion-modal.show-modal', () => navigation.dialog('PopoverApproveConfirmPage')],
      ['ion-action-sheet:not(.overlay-hidden)', () => overlays.choose([{ text: 'Copy', value: 'copy' }], 'Cancel')],
    ] as const) {
      const answer = ask();
      await expect.poll(() => document.querySelector(shown)).not.toBeNull();
      await overlays.toast('Please try again.', 60_000);
      document.dispatchEvent(new Event('backbutton'));
      expect(await answer).toBeUndefined();
      await expect.element(page.getByText('Choose Your Theme')).toBeVisible();
    }
  });

  it('keeps what it covers from screen readers and keys, until it closes in whatever way', async () => {
    const { page } = await openScreen('HomePage');
    const [navigation, overlays] = [TestBed.inject(Navigation), TestBed.inject(Overlays)];
    const inReach = () =>
      [...document.querySelectorAll('ion-nav > :last-child, ion-modal.show-modal, ion-alert, ion-loading')]
        .filter((part) => !part.closest('[inert]'))
        .map(({ localName }) => localName);
    void navigation.dialog('PopoverApproveConfirmPage');
    await expect.poll(inReach).toEqual(['ion-modal']);
    const answer = overlays.confirm('Sure?');
    await expect.poll(inReach).toEqual(['ion-alert']);
    await document.querySelector('ion-alert')!.dismiss();
    expect(inReach()).toEqual(['ion-modal']);
    await answer;

    void overlays.confirm('Sure?');
    await expect.poll(inReach).toEqual(['ion-alert']);
    // Both close at once.
    await navigation.setRoot('TodoPage');
    await expect.poll(inReach).toEqual(['page-todo']);

    await navigation.push('TodoPage');
    await page.getByLabelText('Date').last().click();
    await expect.poll(inReach).toEqual(['ion-modal']);
    // The picker goes with its screen.
    await navigation.close(document.querySelector('page-todo:last-child')!);
    await expect.poll(inReach).toEqual(['page-todo']);
  });
});
