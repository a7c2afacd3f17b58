/*
 * Opens a shop per case against a till server and checks that its choice of kitchen ticket order
 * is shown in the ordering panel and reaches both tills and tablets. The panel is rendered first
 * and must show the right button pressed. An order is then posted, and the ticket order is read
 * from a round built on the till, from a print job claimed by the tablet, and from the tablet's
 * own device details. The three must agree once parsed.
 */
import type { KitchenPrintJob } from '@meradin/wire/kitchen/kitchenPrints';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { devices } from '../../../../server/src/core/identity';
import { aLine, anOrder } from '../../../../server/src/testing/bills';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { jobTicket } from '../../../kitchen/jobs/jobTicket';
import { kitchenRoundOf } from '../../../kitchen/printKitchenRound';
import { parseKitchenTicketOrder } from '../../../kitchen/reprintRound';
import { openShop } from '../../../session/shop.fixture';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { OrderingPanel } from './OrderingPanel';

const server = await startTillServer();

test.each([
  [undefined, 'Sesuai urutan pesan'],
  ['category', 'Per kategori'],
  ['entry', 'Sesuai urutan pesan'],
] as const)(
  'an outlet that has chosen %s reads “%s”, and gets it from tills and kitchen tablets',
  async (kitchen_ticket_order, shown) => {
    const { shop } = await openShop(server, {
      uses_kds: true,
      kitchen_print_mode: 'kitchen_device',
      kitchen_ticket_order,
    });
    // The lookup after rendering is synchronous and throws when the button isn't there, so the
    // outlets are loaded beforehand.
    await refreshOutletsCache();
    renderInTill(<OrderingPanel />);
    screen.getByRole('button', { name: shown, pressed: true });

    const tablet = shop.device('kds');
    shop.db.update(devices, tablet.deviceId, { print_capable: true });
    const order = anOrder(shop.outlet.id, { lines: [aLine({ open_name: 'Soto' })] });
    await shop.owner.post('/v1/orders', { ...order, kitchen_print_client_mode: 'kitchen_device' });
    const [job]: KitchenPrintJob[] = (await tablet.post('/v1/kitchen/print/claim', { limit: 10 })).body.jobs;
    const head = { orderId: '', orderNumber: '1', tableLabel: '', openedAt: '' };
    const orders = [
      (await kitchenRoundOf(head, [])).ticketOrder,
      jobTicket(job!, 'ID').ticketOrder,
      (await tablet.get('/v1/devices/me')).body.kitchen_ticket_order,
    ];
    // No choice counts as 'entry': the undefined case shows the same label as 'entry' and expects
    // the same order.
    const wanted = shown === 'Per kategori' ? 'category' : 'entry';
    expect(orders.map(parseKitchenTicketOrder)).toEqual([wanted, wanted, wanted]);
  },
);
