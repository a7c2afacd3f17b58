/*
 * Goes through the app once in each language and gathers texts that still show a key or an
 * unfilled place for a value. `readAll` finds its way by the keys of the texts, looked up in the
 * language at hand, so one path serves them all. Each `read` waits for a text of the screen and
 * then scans the whole page into `found`, which has to be empty at the end. The steps build on
 * each other: the order begun early is paid later, and its transaction is then opened for a
 * refund.
 */
import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { LANG_ORDER } from '../i18n/lang';
import { journey, sizes } from './harness';
import type { LocalServer } from './openServer';
import { textsIn } from './texts';

/** A key such as "till.pay" in the place of its text, or a text with the place of a value still empty. */
const UNTRANSLATED = /\{\w+[:}]|(?<![\w@./-])[a-z]\w*(\.[a-z][\w-]*)+(?![\w@/])/;

/** All that a person reads or hears, the hints in empty fields included. */
const textsOf = (page: Page) =>
  page.evaluate(() => [
    ...document.body.innerText.split('\n'),
    ...[...document.querySelectorAll('[aria-label], [placeholder]')].flatMap((element) => [
      element.getAttribute('aria-label') ?? '',
      element.getAttribute('placeholder') ?? '',
    ]),
  ]);

/** Opens what a shop's owner can open, on a tablet and then on a phone, and answers what was not translated. */
async function readAll(page: Page, lang: (typeof LANG_ORDER)[number], { owner, pinOf }: LocalServer) {
  // A key that is missing here gives undefined, and the step that waits for its text fails.
  const texts = textsIn(lang);
  // A set, since texts such as those of the header are met on many screens.
  const found = new Set<string>();
  // A name that is no key, such as a person's or a pattern, finds nothing in `texts` and is used
  // as it stands.
  const button = (name: string | RegExp) =>
    page.getByRole('button', { name: texts[name as string] ?? name, exact: true }).first();
  /** By key, or by name. */
  const press = async (...names: (string | RegExp)[]) => {
    for (const name of names) await button(name).click();
  };
  /** Waits for a text that only this screen has. */
  const read = async (key: string, screen: Page | Locator = page) => {
    // `screen` narrows only the wait. The scan takes in the whole page, also what lies behind a
    // sheet, so a label "till.pay" or a text with "{count}" is kept with its language before it.
    await screen.getByText(texts[key]!, { exact: true }).first().waitFor();
    for (const text of await textsOf(page)) if (UNTRANSLATED.test(text)) found.add(`${lang}: ${text}`);
  };
  /** A sheet may be called like the button that opens it, and can't be closed before it is there. */
  const readSheet = async (key: string) => {
    // The dialog is found by its text and awaited before Escape. Waiting until it is gone keeps
    // the next press from landing on a sheet that is still closing.
    const sheet = page.getByRole('dialog').filter({ hasText: texts[key]! });
    await read(key, sheet);
    await page.keyboard.press('Escape');
    await sheet.waitFor({ state: 'detached' });
  };
  // For what is chosen by its text rather than as a button. The last match is taken, because the
  // same words may stand earlier in the page.
  const choose = (key: string) => page.getByText(texts[key]!, { exact: true }).last().click();
  // A button that carries a sum has no fixed name: for a text "Bayar" this matches "Bayar Rp
  // 28.000".
  const withAmount = (key: string) => new RegExp(`^${texts[key]} Rp`);

  await read('login.title');
  await press('login.register');
  await read('businessKind.lead');
  await press('common.back', 'login.forgot');
  await read('forgot.lead');
  await press('common.back');
  await page.getByLabel(texts['login.identifier']!).fill(owner.email);
  await page.getByLabel(texts['login.password']!, { exact: true }).fill(owner.password);
  await press('login.submit');
  await read('gate.chooseFirst');
  await press('Hendra Wijaya');
  await read('gate.enterPin');
  // The PIN is a string, so spreading it presses its digits one by one.
  await press(...pinOf('Hendra'));

  // The price finds the item, since its digits do not depend on the language.
  await button(/ 28\.000/).click();
  await read('sellItem.ruleOptional');
  await press(withAmount('customization.add'));
  await read('cta.promoDiscount');
  // Its name goes on with an offer, as soon as the till knows of one.
  await press(new RegExp(`^${texts['cta.promoDiscount']}`));
  await readSheet('discountSheet.apply');
  await press('topbar.table');
  await readSheet('tableSheet.guests');
  await press('topbar.addMember');
  await readSheet('topbar.addMember');
  await press(withAmount('till.pay'));
  // One till opens the shift, the others join it.
  const join = button('shiftJoin.join');
  // Either screen may come, so the wait takes whichever is there first. `isVisible` does not wait
  // by itself and would answer too early without this.
  await page.getByText(texts['openShift.lead']!).or(join).first().waitFor();
  if (!(await join.isVisible())) {
    await read('openShift.lead');
    await press('openShift.submit');
    await page.getByText(texts['paysheet.changeHint']!).or(join).first().waitFor();
  }
  // Asked anew and not as an else: after the attempt to open a shift, the offer to join one can
  // still appear.
  if (await join.isVisible()) {
    await read('shiftJoin.title');
    await press('shiftJoin.join');
  }
  await read('paysheet.changeHint');
  await choose('paysheet.split');
  await read('paysheet.split.hint');
  await choose('paysheet.full');
  await press('paysheet.exact', 'paysheet.submit');
  await read('paysheet.success.title');
  await press('paysheet.success.next', 'notif.tray.title');
  await readSheet('notif.tray.title');

  await press(/^Hendra/);
  await read('userMenu.lockPos');
  await press('userMenu.changePin');
  await readSheet('changePin.title');
  await press(/^Hendra/, 'userMenu.closeShift');
  await read('closeShift.sales');
  // Found by its test id, which is the same in all languages.
  await page.getByTestId('begin-close').click();
  await readSheet('closeShift.byNotes');

  await press('sidebar.meja.full');
  await read('tables.status.kosong');
  await press('sidebar.pesanan.full');
  await read('orders.cancelled.today');
  await press('sidebar.transaksi.full', /^0\d{3} /);
  await read('txdetail.action.refund');
  await press('txdetail.action.refund');
  await readSheet('refundLineSheet.why');
  await press('sidebar.menu.full', 'menuManager.create');
  await read('catalogItemEditor.titleNew');

  await press('sidebar.pengaturan');
  await choose('outletSettings.panel');
  await read('outletSettings.hours');
  // Pairs of what is chosen and a text that shows its panel has come.
  for (const [panel, key] of [
    ['settings.payments.panel', 'settings.payments.custom.title'],
    ['settings.tax.panel', 'settings.tax.rounding'],
    ['receiptSettings.panel', 'receiptSettings.sample'],
  ] as const) {
    await choose(panel);
    await read(key);
  }
  await choose('team.panel');
  await press('team.add');
  await readSheet('team.add.title');
  await choose('settings.users.tab.perms');
  await read('perm.ownersRowBody');
  await choose('printerCard.panel');
  await press('printerCard.connect');
  await readSheet('printerSetup.pick.title');
  await choose('account.panel');
  await read('account.ids.title');

  // From here on the same page is a phone, still signed in, and the settings are reached through
  // its own tabs.
  await page.setViewportSize(sizes.phone);
  await press('phone.tab.more');
  await read('phone.more.group.pengaturan');
  for (const [row, key] of [
    ['shift', 'closeShift.shouldBe'],
    ['antrean', 'sync.state.allSent'],
  ] as const) {
    await page.getByTestId(`phone-more-row-${row}`).click();
    await read(key);
    await press('common.back');
  }
  await page.getByTestId('phone-more-row-pengaturan').click();
  await press('account.panel');
  await read('account.ids.title');
  await press('common.back');
  await read('settings.group.device');
  await press('common.back');
  await press('phone.tab.kasir');
  await read('topbar.table');
  return [...found];
}

for (const lang of LANG_ORDER) {
  journey(
    `every screen speaks ${lang}`,
    async ({ page, server }) => {
      // Compared with an empty list rather than counted, so that a failure prints the texts
      // themselves.
      expect(await readAll(page, lang, server)).toEqual([]);
    },
    { lang },
  );
}
