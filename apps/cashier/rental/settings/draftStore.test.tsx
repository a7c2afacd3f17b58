/*
 * Runs the draft store against a test server: edits are queued as a till would queue them, saved
 * with `saveRentalEdits`, and then read back from the server or from the cached configuration.
 * Each test starts from a freshly committed billiard setup and an empty draft. Two of the tests
 * render components as well, to cover typing into the price pad and the way back on a tablet.
 */
import type { RentalConfigOp } from '@meradin/domain/rental/config';
import { addKind } from '@meradin/domain/rental/setup/draftKinds';
import { rentalSetupInitial } from '@meradin/domain/rental/setup/setupDraft';
import { rentalSetupPlan } from '@meradin/domain/rental/setup/setupPlan';
import type { TestBusiness } from '@meradin/server/testing';
import { act, fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { setSessionToken } from '../../api/http/tokens';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { peekCachedRentalConfig, reloadRentalConfig } from '../../api/rental/rentalConfig';
import { setActiveTenant } from '../../api/storage/activeTenant';
import { newClientEventId } from '../../api/write/clientEventId';
import { OpenPanel } from '../../screens/settings/OpenPanel';
import { settingsPanels } from '../../screens/settings/settingsPanels';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { draftConfig } from './configDraft';
import { withPrice } from './configPrices';
import {
  discardRentalEdits,
  putKelas,
  putOps,
  putTable,
  removeUnit,
  saveRentalEdits,
  undoRentalEdit,
  useRentalEditing,
} from './draftStore';
import { getRentalPage, openRentalPage } from './settingsPage';
import { usePricesCard } from './usePricesCard';

const server = await startTillServer();
let shop: TestBusiness;

beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  // The store belongs to the module and outlives a single test, so leftover edits have to go. This
  // comes after `setActiveTenant`, because the emptied store is stamped with the tenant that is
  // active at that moment.
  discardRentalEdits();
  const draft = { ...rentalSetupInitial(), outletId: shop.outlet.id };
  addKind(draft, 'billiard');
  Object.assign(draft.tax, { ratesBp: { billiard: 1_000 }, bapendaChecked: true });
  const plan = rentalSetupPlan(draft, newClientEventId, null, { paidPriceAvailable: true });
  const body = { client_event_id: newClientEventId(), outlet_id: shop.outlet.id, area: '', ...plan };
  await shop.owner.post('/v1/rental/setup/commit', body);
  // The setup was committed by the owner's own client, past the till's cache. Without this reload
  // the tests would find no such configuration when they peek at it.
  await reloadRentalConfig();
});

const settings = (fields: object): RentalConfigOp => {
  const outlet = peekCachedRentalConfig()!.outlets[0]!;
  // The operation carries all settings of the outlet as cached, not just the changed field. Two
  // operations made from the same cache therefore each hold the old value of the other's field.
  return {
    op: 'outlet_settings.put',
    data: { outlet_id: outlet.id, settings: { ...outlet.settings, ...fields } },
  };
};

test('after a lost answer nothing is made twice, and a price corrected meanwhile holds', async () => {
  const [kelas] = peekCachedRentalConfig()!.kelas;
  const id = newClientEventId();
  putTable({ id, outlet_id: shop.outlet.id, code: 'Meja baru' });
  putOps({ op: 'unit.put', data: { table_id: id, kelas_id: kelas!.id } });
  putKelas(withPrice(kelas!, 'Malam', 'price', 48_000));
  // One POST loses its answer, so the save reports false and the draft stays, although the till
  // cannot tell whether the server has stored it.
  server.fail('/v1/rental/config/batch', { dropAnswer: true }, { times: 1, method: 'POST' });
  expect(await saveRentalEdits()).toBe(false);
  // The new price changes the content, so the second save goes out under a new event id. Repeating
  // the old id therefore cannot be what keeps the table from being made twice.
  putKelas(withPrice(kelas!, 'Malam', 'price', 52_000));
  expect(await saveRentalEdits()).toBe(true);
  const { body } = await shop.owner.get('/v1/rental/config');
  expect(body.units.filter(({ code }: { code: string }) => code === 'Meja baru')).toHaveLength(1);
  const evening = body.kelas[0].windows.find(({ name }: { name: string }) => name === 'Malam');
  expect(evening.price_per_hour).toBe(52_000);
});

test('what somebody else saved of the same outlet meanwhile stays', async () => {
  putOps(settings({ footer_text: 'Sampai jumpa' }));
  // Built from the cache, which the queued footer text has not touched, so this one still carries
  // the old footer. Both fields survive because saving reloads the configuration and lays the
  // draft over it before sending.
  const other = { client_event_id: newClientEventId(), ops: [settings({ alarm_sound: 'bell' })] };
  await shop.owner.post('/v1/rental/config/batch', other);
  expect(await saveRentalEdits()).toBe(true);
  const { body } = await shop.owner.get('/v1/rental/config');
  expect(body.outlets[0].settings).toMatchObject({ footer_text: 'Sampai jumpa', alarm_sound: 'bell' });
});

test('takes back one edit after the other, until they are saved', async () => {
  const malam = async () => {
    expect(await saveRentalEdits()).toBe(true);
    const { body } = await shop.owner.get('/v1/rental/config');
    return body.kelas[0].windows.find(({ name }: { name: string }) => name === 'Malam').price_per_hour;
  };
  const [kelas] = peekCachedRentalConfig()!.kelas;
  // Each call adds a step that remembers the draft before it. After 48_000, 52_000 and 56_000, two
  // undos drop the last two and leave 48_000 to be saved.
  for (const price of [48_000, 52_000, 56_000]) putKelas(withPrice(kelas!, 'Malam', 'price', price));
  undoRentalEdit();
  undoRentalEdit();
  expect(await malam()).toBe(48_000);
  // A successful save empties the list of steps, so this undo finds nothing, and the save after it
  // has an empty draft and returns true at once.
  undoRentalEdit();
  expect(await malam()).toBe(48_000);
});

/**
 * Stands in for the settings page: `useRentalEditing` subscribes to the store, so each edit draws
 * the card and the pad again from the draft laid over the saved configuration.
 */
function Prices() {
  const { draft } = useRentalEditing();
  const saved = peekCachedRentalConfig()!;
  const config = draftConfig(saved, draft);
  const categoryId = config.categories[0]!.id;
  const side = { wide: true, narrow: false, isHidden: false };
  const { card, pad } = usePricesCard({ saved, config, categoryId, outlet: config.outlets[0]!, ...side });
  return (
    <>
      {card}
      {pad}
    </>
  );
}

test('a price that still stands in its pad is saved, too', async () => {
  renderInTill(<Prices />);
  const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
  press(/^Malam, Reguler/);
  // The keys add up to 48000, and the pad is left open without any confirmation before the save.
  for (const key of ['4', '8', '000']) press(key);
  await act(saveRentalEdits);
  const { body } = await shop.owner.get('/v1/rental/config');
  const evening = body.kelas[0].windows.find(({ name }: { name: string }) => name === 'Malam');
  expect(evening.price_per_hour).toBe(48_000);
  press(/^Malam, Reguler/);
  press('9');
  press('Tutup');
  // Takes back the 9 typed after the save. The saved 48.000 returns, since the steps before the
  // save are gone.
  act(undoRentalEdit);
  expect(screen.getByRole('button', { name: /^Malam, Reguler/ }).textContent).toContain('48.000');
});

test('a unit that was taken out of rental is a table, and can be rented again', async () => {
  const [unit] = peekCachedRentalConfig()!.units;
  const { table_id: id, outlet_id, code, kelas_id } = unit!;
  // The cache knows this unit, so removing it queues a `unit.put` with a null class instead of
  // merely dropping it from the draft.
  removeUnit(id);
  expect(await saveRentalEdits()).toBe(true);
  expect(peekCachedRentalConfig()!.units.map((each) => each.code)).not.toContain(code);
  // The same table id is used again, together with an operation that gives it back its class; the
  // two belong together.
  putTable({ id, outlet_id, code, isKnown: true });
  putOps({ op: 'unit.put', data: { table_id: id, kelas_id } });
  expect(await saveRentalEdits()).toBe(true);
  expect(peekCachedRentalConfig()!.units.map((each) => each.code)).toContain(code);
});

test('a refusal leads to the page on which it can be put right', async () => {
  openRentalPage('home');
  const [kelas] = peekCachedRentalConfig()!.kelas;
  // A valid operation travels along, so the page has to come from the operation that the answer
  // blames. Starting on `home` shows that the refusal itself caused the move.
  putOps(settings({ alarm_sound: 'beep' }), {
    op: 'package.put',
    data: { ...aPackage, id: newClientEventId(), kelas_id: kelas!.id, duration_min: 0 },
  });
  expect(await saveRentalEdits()).toBe(false);
  expect(getRentalPage().page).toBe('paketKuota');
});

/**
 * Read inside a test callback, which runs after the module has been evaluated, so it may stand
 * below its use. The test adds the id, the class and the duration.
 */
const aPackage = {
  kind: 'table',
  name: 'Paket',
  price: 50_000,
  crossing_mode: 'fixed',
  sales_start_min: 0,
  sales_end_min: 0,
  items: [],
};

test('an upright tablet leads back from the rules of play', async () => {
  // Taller than wide, which makes it upright. The resize event lets code that listens for it
  // measure again before the panel is rendered.
  vi.stubGlobal('visualViewport', { width: 800, height: 1280, scale: 1 });
  window.dispatchEvent(new Event('resize'));
  openRentalPage('aturan');
  renderInTill(<OpenPanel panel={settingsPanels.find(({ id }) => id === 'rental')!} isAlone />);
  fireEvent.click(await screen.findByRole('button', { name: 'Kembali' }));
  expect(getRentalPage().page).toBe('home');
});
