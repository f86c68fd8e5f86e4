import { TestBed } from '@angular/core/testing';
import { Language } from '@/providers/texts/language';
import { SpokenNames } from '@/providers/texts/spoken';

it('names a button in the language of the moment, with whoever it is about', async () => {
  const { say } = TestBed.inject(SpokenNames);
  expect(say('Call …', 'Ma $& …')).toBe('Call Ma $& …');

  await TestBed.inject(Language).setLanguage('myanmar');
  await expect.poll(() => say('Call …', 'Ma $& …')).toBe('Ma $& … ကို ဖုန်းခေါ်ရန်');
});
