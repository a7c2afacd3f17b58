import { addAmounts } from '@meradin/domain/money/amounts';
import { liveLotCount } from '@meradin/domain/outlet/serviceFeatures';
import { OpenInModule } from '@meradin/wire/outlet/openInModule';
import { paidFor } from '../bills/money.ts';
import { OPEN } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { figuresOfBills } from '../bills/workedOut.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { paketLots } from '../packs/rows.ts';
import { outlets } from './outlets.ts';

const NOTHING: OpenInModule = { count: 0, unpaid_minor: 0, held_minor: 0 };

export const openInModuleRoutes = resource('open_in_module', (route) => {
  route.get(
    '/v1/outlets/:outlet_id/modules/:module/open',
    { who: { can: 'settings.outlet.manage' }, answer: OpenInModule },
    ({ db, params }) => {
      const { id } = db.get(outlets, params.outlet_id);
      if (params.module === 'titipan') return openOrders(db, id, 'dropoff');
      if (params.module === 'pre_order') return openOrders(db, id, 'preorder');
      if (params.module === 'paket_sesi')
        return { ...NOTHING, count: liveLotCount(db.list(paketLots, { outlet_id: id })) };
      return NOTHING;
    },
  );
});

function openOrders(db: Db, outlet_id: string, titipan: 'dropoff' | 'preorder'): OpenInModule {
  const open = db.list(orders, { outlet_id, titipan, status: OPEN });
  const figuresOf = figuresOfBills(db, open);
  const paid = open.map((order) => paidFor(db, order));
  return {
    count: open.length,
    unpaid_minor: addAmounts(open.map((order, at) => Math.max(0, figuresOf(order).grand_total - paid[at]!))),
    held_minor: addAmounts(paid),
  };
}
