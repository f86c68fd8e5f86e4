import { encipher } from './password-cipher';

// The cipher texts are those of OpenSSL's "des-ede3".
it.each([
  ['လျှို့ pass ', '6Bd8q2cbUDA863gkPlhuQHx9ANki1Fe8FUCNb+FYBaM='],
  ['12345678', '4LnnIGzHsCQVQI1v4VgFow=='],
])('enciphers "%s" with the first 24 bytes of the key', (password, cipherText) => {
  expect(encipher(password, 'abcdefghijklmnopqrstuvwxy')).toBe(cipherText);
});
