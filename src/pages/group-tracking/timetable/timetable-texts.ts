/** The words that the screens of a timetable share. */
export const timetableTexts = {
  title: ['Schedule', 'အချိန်ဇယား'],
  close: ['Close', 'ပိတ်မည်'],
  delete: ['Delete Schedule?', 'ဖျက်ရန် သေချာပါသလား?'],
} as const;
