import type { PurchaseOrder, PurchaseOrderLine } from '@meradin/wire/stock/purchasing';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { ChipRow } from '../../kit/controls/ChipRow';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { createQuestions } from '../../session/approval/createQuestions';
import { useOutletToday } from '../outletDay';
import { nameOfSize, type StockRow } from '../stockRows';
import { stockText } from '../stockTexts';
import { cameOf, chosenDelivery, comingLines, deliveries, isFixed, NO_ORDER } from './deliveries';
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
    const answer = await questions.ask(owing);
    if (answer) cameOf(answer.orderId);
    return answer !== null;
  };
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
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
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
    <ModalSheet
      open
      icon={I.Truck}
      title={t('order.cameTpl', { order: order.po_number })}
      titleLines={2}
      subtitle={[supplier, dueText(t, order, today, locale)].filter(Boolean).join(' · ')}
      width={480}
      onClose={() => answer(null)}
      footer={
        <>
          <GhostButton onPress={() => answer({ orderId: null })} style={styles.half}>
            {t('order.cameNo')}
          </GhostButton>
          <PrimaryCta
            label={t('order.cameYes')}
            onPress={() => answer({ orderId: order.id })}
            style={styles.half}
          />
        </>
      }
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
      <Text style={[styles.hint, { color: theme.textSub }]}>{t('order.cameHint')}</Text>
      {order.lines
        .filter((line) => owedOf(line) > 0)
        .map((line) => (
          <View key={line.id} style={styles.row}>
            <Text numberOfLines={2} style={styles.name}>
              {nameOf(line)}
            </Text>
            <Text style={styles.figure}>
              {stockText(t, owedOf(line), line.unit === 'pcs' ? undefined : line.unit)}
            </Text>
          </View>
        ))}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1 },
  hint: { fontSize: 14, lineHeight: 20 },
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
