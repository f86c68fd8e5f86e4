import { inject, Service } from '@angular/core';
import { Setbacks } from '@/platform/setbacks';
import { Overlays } from '@/providers/screens/overlays';
import { texts } from '@/providers/texts/language';

/** Tells the user why the phone did not do what they asked, and where they can allow it. */
@Service()
export class SetbackWords {
  private readonly overlays = inject(Overlays);
  private readonly setbacks = inject(Setbacks);

  private readonly textData = texts({
    camera: [
      'The app is not allowed to use your camera. Please allow it in the settings of your phone.',
      'ကင်မရာ အသုံးပြုခွင့် မရှိပါ။ ဖုန်း၏ ဆက်တင်တွင် ခွင့်ပြုပေးပါ။',
    ],
    photos: [
      'The app is not allowed to see your photos. Please allow it in the settings of your phone.',
      'ဓာတ်ပုံများ ကြည့်ရှုခွင့် မရှိပါ။ ဖုန်း၏ ဆက်တင်တွင် ခွင့်ပြုပေးပါ။',
    ],
    microphone: [
      'The app is not allowed to use your microphone. Please allow it in the settings of your phone.',
      'မိုက်ခရိုဖုန်း အသုံးပြုခွင့် မရှိပါ။ ဖုန်း၏ ဆက်တင်တွင် ခွင့်ပြုပေးပါ။',
    ],
    storage: [
      'This phone has no room left. Once the app is closed, you may have to sign in and choose your settings again.',
      'ဤဖုန်းတွင် သိမ်းရန် နေရာမရှိပါ။ အက်ပ်ကို ပိတ်လိုက်ပါက အကောင့် ပြန်ဝင်ပြီး ဆက်တင်များ ပြန်ရွေးရနိုင်ပါသည်။',
    ],
  });

  begin(): void {
    this.setbacks.listen((setback) => {
      const words = setback === 'failure' ? '' : this.textData()[setback];
      void this.overlays.refusal(words, 5000);
    });
  }
}
