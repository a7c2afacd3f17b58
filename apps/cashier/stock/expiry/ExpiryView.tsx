import type { PadUnit } from '@meradin/domain/stock/stockUnits';
import type { ExpiryRow } from '@meradin/wire/stock/inventory';
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useOutlets, useTillPairing } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { fmtIDR } from '../../kit/format/money';
import { RetryLink } from '../../kit/load/RetryLink';
import { Press } from '../../kit/Press';
import { padTextOf } from '../../kit/pad/padValue';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { daysUntil, shortDay, useOutletToday } from '../outletDay';
import { StockWork } from '../StockWork';
import type { StockRow } from '../stockRows';
import { stockText } from '../stockTexts';
import { useRowsBySize } from '../useStockRows';
import { ExpiryExport } from './ExpiryExport';
import { totalExposure } from './expiryCsv';
import { batchName, expiryText, SOON_DAYS } from './expiryText';
import { USUAL_DAYS, useExpiring } from './useExpiry';
import { WriteOffPad } from './WriteOffPad';
import { closeWriteOff, openWriteOff, writeOff } from './writeOff';

const WINDOWS = [7, USUAL_DAYS, 90];
const PIECES: PadUnit = { label: '', factor: 1, pack: false, decimal: false };

/** What has to be sold soon, and what has to go. */
export function ExpiryView() {
  const t = useT();
  const theme = useThemeOnly();
  const [days, setDays] = useState(USUAL_DAYS);
  const { rows, error, retry } = useExpiring(days);
  const outletId = useTillPairing()?.outletId ?? '';
  const outlets = useOutlets();
  const worth = totalExposure(rows ?? []) ?? 0;
  // It stands among reports that tell of other outlets, too.
  const about = [
    outlets.length > 1 && outlets.find(({ id }) => id === outletId)?.name,
    worth > 0 && t('expiry.worthTpl', { amount: fmtIDR(worth) }),
  ]
    .filter(Boolean)
    .join(' · ');
  const goods = useRowsBySize();
  const open = useStore(writeOff);
  const press = (batch: ExpiryRow) => {
    const unit = goods.get(batch.item_variant_id)?.units.at(-1) ?? PIECES;
    // What is past goes as a whole, nearly always.
    const isPast = batch.days_to_expiry <= 0;
    openWriteOff(batch, unit, isPast ? padTextOf(Number(batch.available_qty)) : '');
  };
  return (
    <StockWork
      title={t('stock.place.expiry')}
      pane={
        open && <WriteOffPad key={open.batch.id} open={open} row={goods.get(open.batch.item_variant_id)} />
      }
      paneLabel={open ? batchName(open.batch, goods.get(open.batch.item_variant_id)) : ''}
      onClose={closeWriteOff}
      idle={<SubText style={styles.hint}>{t('expiry.hint')}</SubText>}
    >
      <View style={styles.head}>
        {WINDOWS.map((each) => (
          <FilterChip
            key={each}
            label={t('expiry.windowTpl', { n: each })}
            active={days === each}
            onPress={() => setDays(each)}
          />
        ))}
        <View style={styles.gap} />
        {rows && rows.length > 0 && (
          <ExpiryExport
            rows={rows.map((batch) => ({
              ...batch,
              item_name: batchName(batch, goods.get(batch.item_variant_id)),
            }))}
            outletId={outletId}
            days={days}
          />
        )}
      </View>
      {about !== '' && <SubText style={styles.worth}>{about}</SubText>}
      {error && (
        <View style={styles.error}>
          <Text style={[styles.message, { color: theme.tonesRose.fg }]}>{error}</Text>
          <RetryLink testID="expiry-retry" onPress={retry} />
        </View>
      )}
      <FlatList
        data={rows ?? []}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <BatchLine
            batch={item}
            row={goods.get(item.item_variant_id)}
            selected={open?.batch.id === item.id}
            onPress={press}
          />
        )}
        contentContainerStyle={styles.rows}
        ListEmptyComponent={
          rows && !error ? (
            <MutedText style={styles.empty}>{t('expiry.noneTpl', { n: days })}</MutedText>
          ) : null
        }
      />
    </StockWork>
  );
}

function BatchLine(props: {
  batch: ExpiryRow;
  row: StockRow | undefined;
  selected: boolean;
  onPress: (batch: ExpiryRow) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const today = useOutletToday();
  const { batch, selected } = props;
  const days = daysUntil(batch.expiry_date, today);
  const tone = days <= 0 ? theme.tonesRose : days <= SOON_DAYS ? theme.tonesGold : undefined;
  const note = [
    t('receive.batchTpl', { code: batch.batch_code }),
    shortDay(batch.expiry_date, today, locale),
    batch.value_minor && fmtIDR(batch.value_minor),
  ];
  const left = stockText(t, Number(batch.available_qty), props.row?.unit);
  const state = expiryText(t, days);
  const name = batchName(batch, props.row);
  return (
    <View style={styles.place}>
      <Press
        label={[name, state, left, ...note].filter(Boolean).join(', ')}
        selected={selected}
        onPress={() => props.onPress(batch)}
        style={({ pressed }) => [
          styles.row,
          { backgroundColor: pressed ? theme.chip : theme.surface, boxShadow: theme.liftShadow },
          { borderColor: selected ? theme.text : theme.surface },
        ]}
      >
        <View style={[styles.dot, tone && { backgroundColor: tone.border }]} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <MutedText numberOfLines={1} style={styles.note}>
            {note.filter(Boolean).join(' · ')}
          </MutedText>
        </View>
        <View style={styles.end}>
          <Text style={styles.figure}>{left}</Text>
          <Text style={[styles.note, styles.state, { color: tone?.fg ?? theme.textMuted }]}>{state}</Text>
        </View>
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', gap: 8, padding: 8 },
  gap: { flex: 1 },
  worth: { paddingHorizontal: 16, paddingBottom: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  error: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16, paddingBottom: 8, gap: 8 },
  message: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
  hint: { paddingTop: 24, paddingHorizontal: 16, fontSize: 14, lineHeight: 20 },
  rows: { paddingBottom: 24 },
  place: { minHeight: 60, paddingHorizontal: 8, paddingBottom: 4 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderWidth: 1.5,
    borderRadius: 16,
  },
  dot: { width: 8, height: 8, borderRadius: 4, marginRight: 8 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 17 },
  end: { alignItems: 'flex-end', marginLeft: 8 },
  figure: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  state: { fontWeight: '600' },
  empty: { paddingTop: 64, paddingHorizontal: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
