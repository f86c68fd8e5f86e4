import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { Language, texts } from '@/providers/texts/language';

describe('language', () => {
  const open = (followFont = false) =>
    TestBed.runInInjectionContext(() =>
      texts({ hello: ['Hello', 'ကို'] }, followFont ? TestBed.inject(Language).font : undefined),
    );

  it('starts in English, and follows a change at once and at the next start', async () => {
    const language = TestBed.inject(Language);
    await language.restore();
    const textData = open();
    expect(textData().hello).toBe('Hello');

    const heard: string[] = [];
    TestBed.runInInjectionContext(() => TestBed.inject(Events).on('language:change', (name) => heard.push(name)));
    await language.setLanguage('myanmar');
    expect(heard).toEqual(['myanmar']);
    expect(textData().hello).toBe('ကို');

    TestBed.resetTestingModule();
    await TestBed.inject(Language).restore();
    expect(open()().hello).toBe('ကို');
  });

  it('takes an unknown language of an older version for Myanmar', async () => {
    await TestBed.inject(KeyValueStore).set('language', 'uni' as 'myanmar');
    await TestBed.inject(Language).restore();
    expect(open()().hello).toBe('ကို');
  });

  it('labels what a server has named in English alone', async () => {
    const language = TestBed.inject(Language);
    await language.setLanguage('myanmar');
    expect(
      [
        { t1: 'Leave', t2: 'ခွင့်' },
        { t1: 'My Office', t2: '' },
      ].map(language.label),
    ).toEqual(['ခွင့်', 'My Office']);
  });

  it('shows Zawgyi only where a screen follows the font mode, and goes back to Unicode at a start', async () => {
    const language = TestBed.inject(Language);
    await language.setLanguage('myanmar');
    await language.setFont('zg');
    expect(open()().hello).toBe('ကို');
    expect(open(true)().hello).toBe(language.changelanguageText('zg', 'ကို'));
    expect(language.changeUniText('zg', '\u1031\u1000')).toBe('\u1000\u1031');
    expect(language.changeUniText('uni', '\u1031\u1000')).toBe('\u1031\u1000');

    await language.restore();
    expect(await TestBed.inject(KeyValueStore).get('textFont')).toBe('uni');
  });
});
