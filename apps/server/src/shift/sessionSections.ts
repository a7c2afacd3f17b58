import { addAmounts } from '@meradin/domain/money/amounts';
import type { MemberSales, PackFigures } from '@meradin/wire/reports/sessionReports';
import type { OrderRow } from '../bills/rows.ts';
import type { Trade } from '../bills/trade.ts';
import { classFigures, dropIns, heldClasses } from '../classes/classFigures.ts';
import { correctionsIn } from '../classes/corrections.ts';
import { classSessions } from '../classes/rows.ts';
import { courseEnrolments } from '../courses/rows.ts';
import { memberFigures } from '../membership/memberFigures.ts';
import { memberCheckins, memberships } from '../membership/rows.ts';
import { packFigures } from '../packs/packFigures.ts';
import { paketLots } from '../packs/rows.ts';
import type { ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSection.ts';

/** Sessions paid ahead: their price is no revenue until they are used. */
export function packSection(
  money: ShiftMoney,
  sold: readonly OrderRow[],
  until: string | null,
): ShiftSection {
  if (!money.db.first(paketLots, {})) return {};
  const packages = packFigures(money.db, tradeOf(money, sold, until));
  if (packages.length === 0) return {};
  const sum = (of: (one: PackFigures) => number) => addAmounts(packages.map(of));
  return {
    fields: {
      paket_summary: {
        sold_count: sum((one) => one.sold_count),
        sold_net: sum((one) => one.sold_net),
        refunded_net: sum((one) => one.refunded_net),
        recognised_use: sum((one) => one.recognised_use),
        recognised_breakage: sum((one) => one.recognised_breakage),
      },
    },
  };
}

export function memberSection(
  money: ShiftMoney,
  sold: readonly OrderRow[],
  until: string | null,
): ShiftSection {
  const { db } = money;
  const hasAny = db.first(memberships, {}) ?? db.first(memberCheckins, {}) ?? db.first(courseEnrolments, {});
  if (!hasAny) return {};
  const { sales, checkins, visitors, spp } = memberFigures(db, tradeOf(money, sold, until));
  const hasFees = Object.values(spp).some((figure) => figure !== 0);
  if (sales.length + checkins === 0 && !hasFees) return {};
  const of = (kind: MemberSales['kind']) => {
    const own = sales.filter((each) => each.kind === kind);
    return {
      count: addAmounts(own.map(({ count }) => count)),
      amount_minor: addAmounts(own.map(({ amount_minor }) => amount_minor)),
    };
  };
  return {
    fields: {
      member_summary: {
        new: of('new'),
        renewal: of('renewal'),
        day_pass: of('day_pass'),
        checkins,
        visitors,
        ...(hasFees && { spp }),
      },
    },
  };
}

export function classSection(
  money: ShiftMoney,
  sold: readonly OrderRow[],
  until: string | null,
): ShiftSection {
  if (!money.db.first(classSessions, { outlet_id: money.shift.outlet_id })) return {};
  const trade = tradeOf(money, sold, until);
  const { sessions, attended, no_show, paket_uses } = classFigures('', heldClasses(money.db, trade));
  const drop_in = dropIns(money.db, trade);
  const correction = correctionsIn(money.db, trade);
  if (sessions === 0 && drop_in.count === 0 && drop_in.amount_minor === 0 && !correction) return {};
  const summary = { sessions, attended, no_show, drop_in, paket_uses, ...(correction && { correction }) };
  return { fields: { kelas_summary: summary } };
}

/** With the time since the shift before it, so that what happens by itself at night is in one of them. */
function tradeOf({ db, shift }: ShiftMoney, sold: readonly OrderRow[], until: string | null): Trade {
  const { outlet_id: outletId, opened_at } = shift;
  const [before] = db.select<{ closed_at: string | null }>(
    'SELECT MAX(closed_at) AS closed_at FROM shifts WHERE outlet_id = :outlet AND closed_at <= :opened',
    { outlet: outletId, opened: opened_at },
  );
  return {
    outletId,
    from: before?.closed_at ?? opened_at,
    until: until ?? new Date().toISOString(),
    orderIds: sold.map(({ id }) => id),
  };
}
