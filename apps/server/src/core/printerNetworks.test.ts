import { expect, test } from 'vitest';
import { PrinterNetworks, type ShopNetwork } from './printerNetworks.ts';

const [MELATI, OTHER] = ['2f0c6a52-5d0f-4c1e-9d1a-0c7f5f6c0a01', '7a1d9b1c-1f55-4f0e-8a35-9c8f5d0e1b02'];
const businesses = () => [{ id: MELATI, name: 'Warung Melati' }];
const networks = (setting: string, shop: Partial<ShopNetwork> = {}) =>
  new PrinterNetworks(setting, { businesses, ...shop });
const till = (address: string, headers: Record<string, string> = {}, tenantId = MELATI) => ({
  tenantId,
  address,
  header: (name: string) => headers[name],
});
const SHOP = '192.168.1.0/24,192.168.1.60:9101';

test.each([
  ['192.168.1.50:9100', true],
  ['192.168.1.60:9101', true],
  ['192.168.1.50:9101', false],
  ['192.168.1.50:80', false],
  ['192.168.1.50', false],
  ['192.168.2.50:9100', false],
  ['192.168.001.050:9100', false],
  ['0xc0a80132:9100', false],
  ['3232235826:9100', false],
  ['printer.local:9100', false],
  ['192.168.1.50:9100@10.0.0.1:9100', false],
  ['[::ffff:192.168.1.50]:9100', false],
])('with %s, printing there is %s', (printer, isOpen) => {
  expect(networks(SHOP).mayPrint(till('192.168.1.20'), printer)).toBe(isOpen);
});

const via = (...addresses: string[]) => ({ 'x-forwarded-for': addresses.join(', ') });

test.each([
  ['a tablet of the shop', 0, '192.168.1.20', {}, true],
  ['the same behind the counted proxy', 1, '192.168.1.20', via('192.168.1.20'), true],
  ['the server’s own browser', 0, '127.0.0.1', {}, true],
  ['somebody on the Internet', 1, '203.0.113.7', via('203.0.113.7'), false],
  ['whoever comes through a tunnel', 0, '127.0.0.1', via('203.0.113.7'), false],
  ['whoever comes through a tunnel and the proxy', 1, '127.0.0.1', via('127.0.0.1'), false],
  ['whoever comes through a proxy that isn’t counted', 0, '192.168.1.5', via('203.0.113.7'), false],
  ['a till whose proxy says it in another way', 0, '127.0.0.1', { forwarded: 'for=203.0.113.7' }, false],
])('%s: %i proxies, from %s', (_who, proxies, address, headers, isOpen) => {
  const printer = '192.168.1.50:9100';
  expect(networks(SHOP, { proxies }).mayPrint(till(address, headers), printer)).toBe(isOpen);
  // Named, a business prints from anywhere, and nobody else does.
  const named = networks(`${MELATI}=192.168.1.0/24`, { proxies, url: 'https://melati.example' });
  expect(named.mayPrint(till(address, headers), printer)).toBe(true);
  expect(named.mayPrint(till(address, headers, OTHER))).toBe(false);
});

const SLIPS = [
  '192.168.1.0/33',
  '192.168.1.0/24:9100',
  'printer.local',
  'Melati=192.168.1.0/24',
  '192.168.1.9:0',
];

test.each<[setting: string, url: string | undefined, isOpen: boolean, told: unknown[]]>([
  ['', undefined, false, []],
  [SHOP, undefined, true, ['Tills of the shop’s network print at 192.168.1.0/24, 192.168.1.60:9101.']],
  [SHOP, 'https://192.168.1.10', true, [expect.stringContaining('print at')]],
  ...['melati.example', 'https://toko.home', 'https://203.0.113.7', 'http://[2001:db8::1]'].map(
    (url): [string, string, false, unknown[]] => [
      SHOP,
      url,
      false,
      [expect.stringContaining('Nobody prints'), expect.anything()],
    ],
  ),
  [
    `${OTHER}=192.168.1.0/24`,
    undefined,
    false,
    [`Printers at 192.168.1.0/24 are open to ${OTHER}, none of your businesses.`],
  ],
  [
    SHOP,
    'https://fcmelati.example',
    false,
    [
      expect.stringMatching(/^Nobody prints at 192\.168\.1\.0\/24, 192\.168\.1\.60:9101/),
      `  Warung Melati: MERADIN_PRINTERS=${MELATI}=192.168.1.0/24,${MELATI}=192.168.1.60:9101`,
    ],
  ],
  ...SLIPS.map((slip): [string, undefined, false, unknown[]] => [
    `192.168.1.0/24,${slip}`,
    undefined,
    false,
    [expect.stringContaining(`24,${slip}”`)],
  ]),
])('with MERADIN_PRINTERS=%s at %s, it is open: %s', (setting, url, isOpen, told) => {
  const shop = networks(setting, { url });
  expect([shop.mayPrint(till('192.168.1.20')), shop.tell()]).toEqual([isOpen, told]);
});
