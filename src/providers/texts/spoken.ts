import { inject, Pipe, type PipeTransform } from '@angular/core';
import { Language } from '@/providers/texts/language';

/** What a screen reader says of buttons and signs without a text, in Myanmar. */
const words: Record<string, string> = {
  Add: 'အသစ်ထည့်ရန်',
  'Add a colleague': 'လုပ်ဖော်ကိုင်ဖက် ထည့်ရန်',
  'Add contact': 'အဆက်အသွယ် ထည့်ရန်',
  Attach: 'ဖိုင်ပူးတွဲရန်',
  back: 'နောက်သို့',
  Code: 'ကုဒ်',
  Confirm: 'အတည်ပြုရန်',
  Delete: 'ဖျက်ရန်',
  Filters: 'စစ်ထုတ်ရန်',
  Fingerprint: 'လက်ဗွေ',
  'Group menu': 'အဖွဲ့ မီနူး',
  'Leave Summary': 'ခွင့်စာရင်း',
  Loading: 'ဖွင့်နေသည်',
  Menu: 'မီနူး',
  Message: 'စာ',
  More: 'ပို၍',
  'New appraisal': 'အကဲဖြတ်ခြင်းအသစ်',
  'New entry': 'မှတ်တမ်းအသစ်',
  'New group': 'အဖွဲ့အသစ်',
  'New location': 'နေရာအသစ်',
  'New request': 'တောင်းဆိုမှုအသစ်',
  'New reservation': 'ကြိုတင်မှာယူမှုအသစ်',
  'New shift': 'အလုပ်ချိန်အသစ်',
  'Not sent': 'မပို့ရသေး',
  Password: 'လျှို့ဝှက်နံပါတ်',
  Remove: 'ဖယ်ရှားရန်',
  Search: 'ရှာရန်',
  'Seen By': 'ဖတ်ပြီးသူများ',
  Send: 'ပို့ရန်',
  Sent: 'ပို့ပြီး',
  Summary: 'အကျဉ်းချုပ်',
  'View photo': 'ဓာတ်ပုံကြည့်ရန်',
};

/** The name of a button or sign without a text, in the language of the moment. */
@Pipe({ name: 'spoken', pure: false })
export class Spoken implements PipeTransform {
  private readonly language = inject(Language);

  transform(english: string): string {
    return this.language.text([english, words[english] ?? english]);
  }
}
