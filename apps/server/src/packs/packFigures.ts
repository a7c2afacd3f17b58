import type { PackFigures } from '@meradin/wire/reports/sessionReports';
import { type Trade, tradeParams } from '../bills/trade.ts';
import type { Db } from '../core/store/store.ts';
import { refundFee } from './lots.ts';

const PACKAGE = 'lot.package_item_id AS item_id, lot.package_name AS name';

interface Move {
  item_id: string;
  name: string;
  kind: 'purchase' | 'use' | 'reverse' | 'refund' | 'cancel' | 'expiry';
  sessions: number;
  value: number;
  refund: string | null;
  fee_bp: number | null;
}

/**
 * What became of sessions paid ahead. Their sale counts with its bill, everything else when it happened; a use where
 * somebody had it, which may be another outlet.
 */
export function packFigures(db: Db, trade: Trade): PackFigures[] {
  const moves = db.select<Move>(
    `SELECT ${PACKAGE}, e.kind AS kind, e.sessions AS sessions, e.value_minor AS value,
      lot.rules ->> 'refund' AS refund, lot.rules ->> 'refund_fee_bp' AS fee_bp
    FROM json_each(:orders) sold JOIN paket_ledger e ON e.order_id = sold.value AND e.kind = 'purchase'
      JOIN paket_lots lot ON lot.id = e.lot_id
    UNION ALL
    SELECT ${PACKAGE}, e.kind, e.sessions, e.value_minor, lot.rules ->> 'refund', lot.rules ->> 'refund_fee_bp'
    FROM paket_ledger e JOIN paket_lots lot ON lot.id = e.lot_id
      LEFT JOIN orders o ON o.id = e.order_id
      LEFT JOIN class_enrolments place ON place.id = SUBSTR(e.used_by, LENGTH('class:') + 1)
    WHERE e.at >= :from AND e.at < :until AND e.kind IN ('use', 'reverse', 'refund', 'cancel')
      AND COALESCE(place.outlet_id, o.outlet_id, lot.outlet_id) = :outlet
      -- A bill that was taken back at once has never sold any.
      AND NOT (e.kind = 'cancel' AND COALESCE(o.status = 'voided' AND o.closed_at >= :from, 0)
        AND e.order_id NOT IN (SELECT value FROM json_each(:orders)))
    UNION ALL
    SELECT ${PACKAGE}, 'expiry', 0, (SELECT SUM(value ->> 'value_left_minor') FROM json_each(lot.contents)), NULL, NULL
    FROM paket_lots lot
    WHERE lot.outlet_id = :outlet AND lot.status = 'active' AND lot.expires_at >= :from AND lot.expires_at < :until`,
    tradeParams(trade),
  );
  const packages = new Map<string, PackFigures>();
  for (const { item_id, name, kind, sessions, value, ...rules } of moves) {
    const key = `${item_id} ${name}`;
    const sums = packages.get(key) ?? nothing(item_id, name);
    packages.set(key, sums);
    if (kind === 'purchase') {
      sums.sold_count += 1;
      sums.sold_net += value;
    } else if (kind === 'expiry') sums.recognised_breakage += value;
    else if (kind === 'use' || kind === 'reverse') {
      sums.used_sessions -= sessions;
      sums.recognised_use -= value;
    } else {
      const fee =
        kind === 'refund' ? refundFee({ refund: rules.refund, refund_fee_bp: rules.fee_bp }, -value) : 0;
      sums.refunded_net += -value - fee;
      sums.recognised_breakage += fee;
    }
  }
  return [...packages.values()].filter(hasMoved);
}

const nothing = (item_id: string, name: string): PackFigures => ({
  item_id,
  name,
  sold_count: 0,
  sold_net: 0,
  refunded_net: 0,
  used_sessions: 0,
  recognised_use: 0,
  recognised_breakage: 0,
});

const hasMoved = ({ item_id: _id, name: _name, ...sums }: PackFigures) =>
  Object.values(sums).some((sum) => sum !== 0);
