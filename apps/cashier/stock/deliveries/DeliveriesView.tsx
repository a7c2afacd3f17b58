import type { Delivery, DeliveryLine } from '@meradin/wire/stock/deliveries';
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayTime } from '../../kit/format/days';
import { fmtIDR } from '../../kit/format/money';
import { RetryLink } from '../../kit/load/RetryLink';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { StockWork } from '../StockWork';
import type { StockRow } from '../stockRows';
import { useRowsBySize } from '../useStockRows';
import { CorrectDelivery } from './CorrectDelivery';
import type { OpenLine } from './DeliveryPad';
import { cameText, lineName, lineUnit, priceText } from './deliveryTexts';
import { ReturnGoods } from './ReturnGoods';
import { useDeliveries } from './useDeliveries';

interface Entry {
  delivery: Delivery;
  /** Missing for what stands above its goods. */
  line?: DeliveryLine;
}

/** What suppliers have brought, to look up, to put right, and to give back; and what other outlets have sent. */
export function DeliveriesView() {
  const t = useT();
  const theme = useThemeOnly();
  const outletId = useTillPairing()?.outletId ?? '';
  const { deliveries, error, retry, readMore, replace } = useDeliveries(outletId);
  const [chosen, setChosen] = useState<string | null>(null);
  const goods = useRowsBySize();
  const entries = (deliveries ?? []).flatMap((delivery): Entry[] => [
    { delivery },
    ...delivery.lines.map((line) => ({ delivery, line })),
  ]);
  const open = entries.find(({ line }) => line && line.id === chosen);
  const close = () => setChosen(null);
  return (
    <StockWork
      title={t('stock.place.deliveries')}
      pane={
        open?.line && (
          <LinePane
            key={open.line.id}
            outletId={outletId}
            delivery={open.delivery}
            line={open.line}
            row={goods.get(open.line.item_variant_id)}
            onClose={close}
            onDone={(changed) => {
              replace(changed);
              close();
            }}
          />
        )
      }
      paneLabel={open?.line ? lineName(open.line, goods.get(open.line.item_variant_id)) : ''}
      onClose={close}
      idle={<SubText style={styles.hint}>{t('deliveries.hint')}</SubText>}
    >
      {error !== null && (
        <View style={styles.error}>
          <Text style={[styles.message, { color: theme.tonesRose.fg }]}>{translateApiError(error, t)}</Text>
          <RetryLink testID="deliveries-retry" onPress={retry} />
        </View>
      )}
      <FlatList
        data={entries}
        keyExtractor={({ delivery, line }) => line?.id ?? delivery.id}
        renderItem={({ item: { delivery, line } }) =>
          line ? (
            <LineRow
              line={line}
              row={goods.get(line.item_variant_id)}
              selected={line.id === chosen}
              onPress={delivery.from_outlet === undefined ? () => setChosen(line.id) : undefined}
            />
          ) : (
            <Heading delivery={delivery} />
          )
        }
        onEndReached={readMore}
        contentContainerStyle={styles.rows}
        ListEmptyComponent={
          deliveries && error === null ? (
            <MutedText style={styles.empty}>{t('deliveries.none')}</MutedText>
          ) : null
        }
      />
    </StockWork>
  );
}

/** What came is put right, or some of it goes back. Both stay, so that neither forgets what was typed. */
function LinePane(props: Omit<OpenLine, 'unit' | 'onSwitch'>) {
  // The list may be read again meanwhile, and hold what is being sent: after a lost answer nothing would be left to send.
  const [{ delivery, line }] = useState(props);
  const [unit] = useState(() => lineUnit(line, props.row));
  const [goesBack, setGoesBack] = useState(false);
  const about = { ...props, delivery, line, unit, onSwitch: () => setGoesBack(!goesBack) };
  return (
    <>
      <CorrectDelivery {...about} isOpen={!goesBack} />
      <ReturnGoods {...about} isOpen={goesBack} />
    </>
  );
}

function Heading({ delivery }: { delivery: Delivery }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { supplier_name, from_outlet, po_number, received_at, received_by, note, bill } = delivery;
  const from = from_outlet === undefined ? supplier_name : t('deliveries.fromTpl', { outlet: from_outlet });
  const about = [from && dayTime(received_at, locale), po_number, received_by, note];
  return (
    <View style={styles.heading}>
      <Text numberOfLines={1} style={styles.title}>
        {from ?? dayTime(received_at, locale)}
      </Text>
      <MutedText style={styles.note}>{about.filter(Boolean).join(' · ')}</MutedText>
      {bill && (
        <Text style={[styles.note, { color: theme.tonesGold.fg }]}>
          {t('deliveries.owedTpl', { amount: fmtIDR(bill.left_minor) })}
        </Text>
      )}
    </View>
  );
}

function LineRow(props: {
  line: DeliveryLine;
  row: StockRow | undefined;
  selected: boolean;
  /** Missing where nothing can be changed. */
  onPress: (() => void) | undefined;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { line, selected } = props;
  const came = cameText(t, line.quantity, line);
  const notes = [
    priceText(t, line, lineUnit(line, props.row)),
    Number(line.returned) > 0 && t('deliveries.returnedTpl', { quantity: cameText(t, line.returned, line) }),
  ].filter(Boolean);
  const lacksPrice = line.unit_cost_micros === null;
  const content = (
    <>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {lineName(line, props.row)}
        </Text>
        {notes.length > 0 && (
          <Text style={[styles.note, { color: lacksPrice ? theme.tonesGold.fg : theme.textMuted }]}>
            {notes.join(' · ')}
          </Text>
        )}
      </View>
      <Text style={styles.figure}>{came}</Text>
    </>
  );
  return (
    <View style={styles.place}>
      {props.onPress ? (
        <Press
          label={[lineName(line, props.row), came, ...notes].join(', ')}
          selected={selected}
          onPress={props.onPress}
          style={({ pressed }) => [
            styles.row,
            { backgroundColor: pressed ? theme.chip : theme.surface, boxShadow: theme.liftShadow },
            { borderColor: selected ? theme.text : theme.surface },
          ]}
        >
          {content}
        </Press>
      ) : (
        <View style={[styles.row, { borderColor: theme.surface, backgroundColor: theme.surface }]}>
          {content}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  error: { flexDirection: 'row', alignItems: 'center', padding: 16, gap: 8 },
  message: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
  hint: { paddingTop: 24, paddingHorizontal: 16, fontSize: 14, lineHeight: 20 },
  rows: { paddingTop: 4, paddingBottom: 24 },
  heading: { paddingTop: 16, paddingBottom: 8, paddingHorizontal: 20, gap: 1 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  place: { paddingHorizontal: 8, paddingBottom: 4 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderWidth: 1.5,
    borderRadius: 16,
  },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 17 },
  figure: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  empty: { paddingTop: 64, paddingHorizontal: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
