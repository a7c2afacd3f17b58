/*
 * Checks the one-line summary of the terms against settings that are given in part, and then that
 * a change of the fee's kind in the rendered panel saves a new figure along with it. Only the
 * second part needs a shop, a session and a paired till.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openShop } from '../../../server/src/preorder/shop.fixture';
import { titipanSettings } from '../../../server/src/titipan/titipanSettings';
import { pairSelfFromSession } from '../../api/device/pairing';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { translate } from '../../i18n/translate';
import { setSession } from '../../session/merchantSession';
import { SessionContext } from '../../session/SessionContext';
import { anAccount } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PreorderPanel } from './PreorderPanel';
import { preorderSettingsSummary } from './preorderTerms';

const server = await startTillServer();
/**
 * Translates with the real texts, so the expected lines are what the cashier reads.
 */
const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);

// The 7 and 30 days come from the defaults, as the rows that show them don't set them. 1_250 is a
// hundredfold percentage and reads 12.5%.
test.each([
  [{}, ' · Tanpa DP · Siap 7 hari · DP tidak hangus'],
  [
    { nota_prefix: 'PO', dp_default_kind: 'pct', dp_default_value: 1_250, dp_forfeit_enabled: true } as const,
    'PO · DP 12.5% · Siap 7 hari · DP hangus setelah 30 hari',
  ],
  [
    { dp_default_kind: 'fixed', dp_default_value: 50_000, default_lead_days: 3 } as const,
    ' · DP Rp 50.000 · Siap 3 hari · DP tidak hangus',
  ],
])('%j reads "%s"', (settings, summary) => {
  expect(preorderSettingsSummary(settings, t)).toBe(summary);
});

test('another kind of fee never keeps the figure of the one before', async () => {
  const shop = await openShop(server, { cancel_fee_kind: 'fixed', cancel_fee_value: 25_000 });
  await setSession(anAccount(shop));
  await pairSelfFromSession(shop.outlet.id);
  await refreshOutletsCache();
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <PreorderPanel />
    </SessionContext>,
  );
  await screen.findByRole('button', { name: /Biayanya Rp 25\.000/ });
  // Several choices may read 'Persen'; the fee's is the last, because its card stands below that
  // of the deposit.
  fireEvent.click(screen.getAllByText('Persen').at(-1)!);
  // The comparison is exact: the figure goes along with the kind, and none of the usual terms that
  // the panel fills in are saved as the outlet's own.
  await waitFor(() =>
    expect(shop.db.find(titipanSettings, shop.outlet.id)!.settings).toEqual({
      cancel_fee_kind: 'percent',
      cancel_fee_value: 1_000,
    }),
  );
});
