import { readQr } from './qr';

describe('readQr', () => {
  it.each([
    ['{"type":3,"t2":"Ko Ko\'s team"}', { type: 3, t2: "Ko Ko's team" }],
    ["{'type':'2','syskey':7}", { type: 2, syskey: 7 }],
    ['{"type":4,"domain":{"a":1},"locname":["x"],"syskey":null}', { type: 4 }],
    ['{"urlname":"https://a.example"}', { type: 0, urlname: 'https://a.example' }],
    ['{"type":"3","t17":"502","t2":7,"lat":"16.9","lng":"Infinity"}', { type: 3, t17: 502, t2: '7', lat: 16.9 }],
    ['"text"', undefined],
    ['12', undefined],
    ['null', undefined],
    ['https://a.example/{}', undefined],
    ['4006381333931x', undefined],
  ])('%s', (text, code) => expect(readQr(text)).toEqual(code));
});
