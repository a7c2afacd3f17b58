import type { PurchaseOrder, PurchaseOrderLine } from '@meradin/wire/stock/purchasing';
import { useEffect, useState } from 'react';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { SelectChip } from '../../kit/controls/SelectChip';
import { I } from '../../kit/icons/I';
import { useStore } from '../../platform/createStore';
import { createQuestions } from '../../session/approval/createQuestions';
import { useOutletToday } from '../outletDay';
import { nameOfSize, type StockRow } from '../stockRows';
import { CameSheet } from './CameSheet';
import {
  cameOf,
  chosenDelivery,
  comingLines,
  deliveries,
  isFixed,
  NO_ORDER,
  type ReceiveLine,
  receivedOf,
} from './deliveries';
import { onItsWay, owedOf } from './onItsWay';
import { dueText } from './receiveTexts';
import { useKnownOrders, useSuppliers } from './useOpenOrders';

/** Orders of which goods have come that nobody took in as such. */
const questions = createQuestions<readonly PurchaseOrder[], { orderId: string | null }>();

/**
 * Whoever takes in goods without an order hears once whether their supplier still owes such; where they have chosen none, each
 * time whether anybody does. False where they want to go on with the delivery first.
 */
export function useSettledOrder(supplierId: string | undefined): () => Promise<boolean> {
  const orders = useKnownOrders();
  return async () => {
    const all = deliveries.get();
    const delivery = chosenDelivery(all);
    const said = supplierId ? delivery.cameOf : undefined;
    if (all.chosen !== NO_ORDER || said === null || isFixed(delivery)) return true;
    const came = comingLines(delivery);
    const owing = (orders ?? []).filter((order) => {
      const owed = onItsWay([order]);
      const isTheirs = !supplierId || order.supplier_id === supplierId;
      return isTheirs && came.some(({ variantId }) => owed.has(variantId));
    });
    if (owing.some(({ id }) => id === said)) return true;
    // Since it was said, another supplier or other goods were chosen.
    if (delivery.cameOf) cameOf(undefined);
    if (owing.length === 0) return true;
    const answer = await questions.ask(likelyFirst(owing, came));
    if (answer) cameOf(answer.orderId);
    return answer !== null;
  };
}

/**
 * The order that owes most of what came, whatever else it owes: one of which little is missing isn't the one that brings
 * all of it anew.
 */
function likelyFirst(orders: readonly PurchaseOrder[], came: readonly ReceiveLine[]): PurchaseOrder[] {
  const owedShare = (order: PurchaseOrder) => {
    const owed = onItsWay([order]);
    return came.reduce(
      (sum, line) => sum + Math.min(1, (owed.get(line.variantId)?.quantity ?? 0) / receivedOf(line)),
      0,
    );
  };
  return [...orders].sort((a, b) => owedShare(b) - owedShare(a));
}

export function OrderedAfterAll({ rows }: { rows: readonly StockRow[] }) {
  const asked = useStore(questions.asked);
  useEffect(questions.host, []);
  return asked && <Question rows={rows} orders={asked.question} answer={asked.answer} />;
}

function Question(props: {
  rows: readonly StockRow[];
  orders: readonly PurchaseOrder[];
  answer: (said: { orderId: string | null } | null) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const today = useOutletToday();
  const suppliers = useSuppliers();
  const { orders, answer } = props;
  const [order, choose] = useState(orders[0]!);
  const supplier = suppliers.find(({ id }) => id === order.supplier_id)?.name;
  const nameOf = ({ item_variant_id: id, item_name, variant_name }: PurchaseOrderLine) => {
    const row = props.rows.find(({ sizes }) => sizes.some(({ variantId }) => variantId === id));
    return nameOfSize(row, id, [item_name, variant_name?.trim()].filter(Boolean).join(' · '));
  };
  return (
    <CameSheet
      icon={I.Truck}
      title={t('order.cameTpl', { order: order.po_number })}
      subtitle={[supplier, dueText(t, order, today, locale)].filter(Boolean).join(' · ')}
      hint={t('order.cameHint')}
      yes={t('order.cameYes')}
      lines={order.lines
        .filter((line) => owedOf(line) > 0)
        .map((line) => ({ id: line.id, name: nameOf(line), quantity: owedOf(line), unit: line.unit }))}
      onAnswer={(isThat) => answer(isThat === null ? null : { orderId: isThat ? order.id : null })}
    >
      {orders.length > 1 && (
        <ChipRow>
          {orders.map((each) => (
            <SelectChip
              key={each.id}
              label={each.po_number}
              selected={each === order}
              onPress={() => choose(each)}
            />
          ))}
        </ChipRow>
      )}
    </CameSheet>
  );
}
