import { clock } from './held-message';
import { placeOf } from './place';
import { reacted, summary } from './reactions';
import { editedText, isDocument, segments, typedText } from './words';

describe('the words of a message', () => {
  it.each([
    ['https://docs.example.org/a?b=1', 'https://docs.example.org/a?b=1'],
    ['www.example.com', 'http://www.example.com'],
    ['Thanks.www.example.com', 'http://www.example.com'],
    ['example.net/shop', 'http://www.example.net/shop'],
    ['(see example.com.mm:8080/a)', 'http://www.example.com.mm:8080/a'],
    ['javascript:alert(1)//http://a.b', 'http://a.b'],
    ['javascript:alert(1)', undefined],
    ['geo:1,2?q=report.pdf', undefined],
    ['https://a.example/abc123မှာ ကြည့်ပါ', 'https://a.example/abc123'],
    ['https://a.example/abc123\u200bမှာ', 'https://a.example/abc123'],
    ['https://a.example/98765။', 'https://a.example/98765'],
    ['(https://a.example/?q=1,2.5&ids[]=3#a?b).', 'https://a.example/?q=1,2.5&ids[]=3#a?b'],
    ['See https://a.example/Yangon_(city), please', 'https://a.example/Yangon_(city)'],
    ['https://a.example/@aye/1', 'https://a.example/@aye/1'],
    ['Write to hr@company.com or (hr.co@mail.company.com.mm)', undefined],
    ['Thanks.Documents will follow, hello.come in', undefined],
  ])('lead from %s to %s', (words, address) => {
    expect(segments(words).flatMap((segment) => segment.address ?? [])).toEqual(address ? [address] : []);
  });

  it('keep their blanks and lines around a link', () => {
    expect(segments('see,  here<br>www.a.com now<br>').map(({ text }) => text)).toEqual([
      'see,  here\n',
      'www.a.com',
      ' now',
    ]);
  });

  it('are a document where they are a name, but not where they name one', () => {
    const names = ['report.PdF', 'Leave Form 2026.docx', 'အစီရင်ခံစာ.xlsx', 'old.doc.pdf_17'];
    const others = [
      'Read the contract.docx before Monday',
      'Thanks.Documents',
      'Is it\nin report.pdf',
      'a.pdf http://a.b',
    ];
    expect([...names, ...others].filter(isDocument)).toEqual(names);
  });

  it.each([
    ['one, two', 'one, two'],
    ['one two\n\nthree', 'one two<br><br>three<br>'],
    ['\none', '\none'],
  ])('come back from an edit as they were typed: %j', (typed, sent) => {
    expect(editedText(typed)).toBe(sent);
    expect(typedText(sent)).toBe(typed);
  });
});

describe('the place of a message', () => {
  it.each([
    ['R&D Lab&16.8,-96.15', { name: 'R&D Lab', position: { lat: '16.8', lng: '-96.15' } }],
    ['Unknown Location&0,0', { name: 'Unknown Location' }],
    ['Office, Yangon&Office, Yangon', { name: 'Office, Yangon' }],
    ['Office', { name: 'Office' }],
  ])('is read from %s', (t16, place) => expect(placeOf(t16)).toEqual(place));
});

describe('reactions', () => {
  it('count the user beside somebody who chose the same, through a change and a withdrawal', () => {
    let message = { n2: 1, emojiData: { data: [{ emojistatus: 6, usersyskey: 2 }] } };
    const react = (emojistatus: number, msgCode?: number) => {
      message = reacted(message, { emojistatus, usersyskey: 1 }, msgCode);
      return `${summary(message)} ${message.n2}`;
    };
    expect([react(6, 1), react(1, 2), react(3), react(1, 0)]).toEqual(['👍 2', '👍😂 2', '👍😂 2', '👍 1']);
  });
});

it('shows the length of a recording in minutes and seconds', () => {
  expect([5.9, 75, 3675, -1].map(clock)).toEqual(['00:05', '01:15', '01:15', '00:00']);
});
