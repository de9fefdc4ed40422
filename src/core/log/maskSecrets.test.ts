import fc from 'fast-check';
import { expect, test } from 'vitest';
import { maskSecrets } from './maskSecrets';

const jwt = 'eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiI0MiJ9.c2lnbmF0dXJl';
const nest = (value: unknown, times: number): string => {
  let text = JSON.stringify(value);
  for (let at = 0; at < times; at += 1) text = JSON.stringify(text);
  return text;
};

test.each<[string, string]>([
  ['login {"vxUserId":5,"password":"s3cret"}', 'login {"vxUserId":5,"password":"***"}'],
  ['{"PASSWORD" : "s3cret", "a":1}', '{"PASSWORD" : "***", "a":1}'],
  ['{"newPassword":"a\\"b\\\\","a":1}', '{"newPassword":"***","a":1}'],
  ['{"otp":123456,"pin":1234}', '{"otp":"***","pin":"***"}'],
  ['{"password":"cut off in the mid', '{"password":"***'],
  ['{"token":{"value":"}s3cret","ttl":[1]},"a":1}', '{"token":"***","a":1}'],
  [
    '{"refresh_token":"", "token":null, "secretExists":true}',
    '{"refresh_token":"", "token":null, "secretExists":true}',
  ],
  [
    'GET https://x.example/a?user=5&Client_Secret=s3cret&b=2 failed',
    'GET https://x.example/a?user=5&Client_Secret=***&b=2 failed',
  ],
  ['back=https%3A%2F%2Fx.example%3Ftoken%3Ds3cret%26b%3D1 end', 'back=https%3A%2F%2Fx.example%3Ftoken%3D*** end'],
  ['q=%7B%22Password%22%3A%22s3%20cret%22%2C%22a%22%3A1%7D', 'q=%7B%22Password%22%3A%22***%22%2C%22a%22%3A1%7D'],
  ['ftp://till:s3cret@host/file', 'ftp://till:***@host/file'],
  ['http://192.168.1.5:8080/print', 'http://192.168.1.5:8080/print'],
  ['Authorization: Basic czNjcmV0OnNlY3JldA==\nHost: x', 'Authorization: ***\nHost: x'],
  ['sent with Bearer s3cret-s3cret-s3cret', 'sent with Bearer ***'],
  [`answer ${jwt}!`, 'answer ***!'],
  ['Activation code: ABCD-1234-EFGH', 'Activation code: ***'],
  ["terminalKey => 's3 cret'", "terminalKey => '***'"],
  [
    '<Card><Pan>4111111111111111</Pan><p:UserPassword x="1">s3cret</p:UserPassword></Card>',
    '<Card><Pan>***1111</Pan><p:UserPassword x="1">***</p:UserPassword></Card>',
  ],
  ['paid with 4111 1111 1111 1111', 'paid with ***1111'],
  ['{"cardNumber":"5500-0055-5555-5559"}', '{"cardNumber":"***5559"}'],
  // What looks alike and must stay: a row id, a time stamp, a barcode, a wrong check digit, plain words.
  ['row 5000123 at 1741089909123, code 4006381333931', 'row 5000123 at 1741089909123, code 4006381333931'],
  ['rrn 4111111111111112', 'rrn 4111111111111112'],
  ['Unable to download file, token missing', 'Unable to download file, token missing'],
  ['timespan: 5, spin=3', 'timespan: 5, spin=3'],
])('%s', (line, expected) => {
  expect(maskSecrets(line)).toBe(expected);
  expect(maskSecrets(expected)).toBe(expected);
});

test('finds secrets in JSON however often it was packed into JSON, and leaves it readable', () => {
  const record = { a: 1, password: 'quote " and \\ and {', note: 'x', pin: 1234, list: [{ cardNo: '12' }] };
  const shown = { a: 1, password: '***', note: 'x', pin: '***', list: [{ cardNo: '***' }] };
  for (const times of [0, 1, 2, 3]) {
    let read: unknown = maskSecrets(nest(record, times));
    for (let at = 0; at <= times; at += 1) read = JSON.parse(read as string);
    expect(read).toEqual(shown);
  }
});

test('no password is so odd that a part of it gets out', () => {
  const odd = fc.string({
    unit: fc.constantFrom('a', '"', "'", '\\', '{', '}', ',', ':', ' ', '\n', '%22', '&', 'token'),
  });
  fc.assert(
    fc.property(odd, odd, fc.integer({ min: 0, max: 3 }), (before, after, times) => {
      const password = `${before}s3cret${after}`;
      const masked = maskSecrets(nest({ name: 'x', password, last: 1 }, times));
      expect(masked).not.toContain('s3cret');
      let read: unknown = masked;
      for (let at = 0; at <= times; at += 1) read = JSON.parse(read as string);
      expect(read).toEqual({ name: 'x', password: '***', last: 1 });
    }),
  );
});

test('masks records without changing them, and gives back the same one when there is nothing to hide', () => {
  const shared = { token: 's3cret' };
  const record = {
    first: shared,
    again: shared,
    body: '{"Password":"s3cret"}',
    at: new Date(0),
    card: 4111111111111111,
  };
  expect(maskSecrets(record)).toEqual({
    first: { token: '***' },
    again: { token: '***' },
    body: '{"Password":"***"}',
    at: new Date(0),
    card: '***1111',
  });
  expect(shared.token).toBe('s3cret');
  const plain = { a: [1, { b: 'text', token: null }], at: new Date(0) };
  expect(maskSecrets(plain)).toBe(plain);
  const ring: Record<string, unknown> = { password: 's3cret' };
  ring.self = ring;
  expect(JSON.stringify(maskSecrets(ring))).not.toContain('s3cret');
});

test.each(['secret', 'otpfrom', '<password', 'eyJ-'])('a long text of nothing but "%s" holds nobody up', (word) => {
  const start = performance.now();
  maskSecrets(word.repeat(150_000 / word.length));
  expect(performance.now() - start).toBeLessThan(2000);
});
