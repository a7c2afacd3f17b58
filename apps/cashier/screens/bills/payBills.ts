import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { addLine } from '../../cart/cart';
import { changeOrder } from '../../cart/changeOrder';
import { feeLines } from '../../courses/feeLines';
import type { OpenBill, Payer } from '../../courses/payerBills';
import { payRoad } from '../../courses/payRoad';
import { secureUuidV4 } from '../../platform/random';
import { sellAtDoor } from '../checkin/sellAtDoor';

/** Each month is a line of its own, and so is what it costs to be late. */
function payBills(
  { id: customerId, name }: Pick<Payer, 'id' | 'name'>,
  bills: readonly OpenBill[],
  also?: CatalogItem,
): void {
  const outlet = getTillOutlet();
  if (!outlet) return;
  sellAtDoor(outlet, { customerId, name }, also);
  changeOrder((cart) =>
    bills
      .flatMap((bill) => {
        const { fee, late } = feeLines(bill, cart);
        return late ? [fee, late] : [fee];
      })
      .reduce((now, line) => addLine(now, line, secureUuidV4()).cart, cart),
  );
}
payRoad.set(() => payBills);
