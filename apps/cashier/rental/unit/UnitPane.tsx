import type { RentalConfig } from '@meradin/domain/rental/config';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { outletClockAt } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { RunningClock } from '../board/RentalCard';
import { unitLook } from '../board/unitLook';
import { type BoardTile, rentalRateNow } from '../board/useRentalTiles';
import { sessionGuest } from '../session/guest';
import { isLive, priceNow } from '../session/reading';
import { rentalNow } from '../session/rentalStore';
import { AddTimeSheet } from './AddTimeSheet';
import { StartPane } from './StartPane';
import type { UnitActions } from './useUnitActions';

export interface UnitPaneProps {
  outletId: string;
  tile: BoardTile;
  code: string;
  config: RentalConfig;
  actions: UnitActions;
  onClose: () => void;
}

/** One unit: who plays there, what it comes to, and what can be done now; or the start of the next guests. */
export function UnitPane(props: UnitPaneProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { tile, code, outletId, config } = props;
  const { session, state } = tile;
  const look = unitLook(state, theme);
  const isFree = !session || (!isLive(session) && state !== 'belum_bayar' && state !== 'belum_ditagih');
  return (
    <View style={styles.pane} testID={`unit-pane-${code}`}>
      <View style={styles.head}>
        <Text role="heading" aria-level={2} numberOfLines={1} style={styles.code}>
          {code}
        </Text>
        <StatusLabel label={t(`rental.state.${state}`)} dot={look.dot} color={look.word} />
      </View>
      {state === 'rusak' ? (
        <Note>
          {tile.line3.kind === 'note' && tile.line3.text ? tile.line3.text : t('rental.unit.broken')}
        </Note>
      ) : isFree ? (
        <StartPane
          outletId={outletId}
          tableId={tile.tableId}
          code={code}
          config={config}
          onStarted={props.onClose}
        />
      ) : (
        <Playing {...props} />
      )}
    </View>
  );
}

function Playing({ outletId, tile, code, config, actions }: UnitPaneProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const [isAdding, setAdding] = useState(false);
  const session = tile.session!;
  const bill = useActiveTabs(outletId)?.find(({ id }) => id === resolveOrderId(session.order_id ?? ''));
  const { record } = session;
  const clock = (at: number) => outletClockAt(at * 1000, record.snapshot.utcOffsetMin, locale);
  const live = isLive(session);
  const perHour = rentalRateNow(
    config,
    session.table_id,
    rentalNow(outletId),
    session.member_customer_id !== null,
  );
  const guest = sessionGuest(session)?.name;
  const lines = bill?.lines.filter(({ kitchen_state }) => kitchen_state !== 'cancelled') ?? [];
  const amount = tile.right.kind === 'money' ? tile.right.minor : undefined;
  const isPaused = session.status === 'paused';
  return (
    <>
      <Text numberOfLines={1} style={[styles.sub, { color: theme.textMuted }]}>
        {[guest, t('rental.unit.sinceTpl', { time: clock(record.startedAt) })].filter(Boolean).join(', ')}
      </Text>
      <View style={styles.clockRow}>
        <RunningClock tile={tile} outletId={outletId} ink={theme.textMuted} size={44} />
        {live && perHour !== null && (
          <Text style={[styles.sub, { color: theme.textMuted }]}>
            {t('rental.card.perHourTpl', { price: fmtNum(perHour) })}
          </Text>
        )}
      </View>
      {live ? (
        <View style={styles.pair}>
          <GhostButton
            style={styles.grow}
            onPress={() => (isPaused ? actions.resume : actions.pause)(session)}
          >
            {t(isPaused ? 'rental.unit.resume' : 'rental.unit.pause')}
          </GhostButton>
          <GhostButton style={styles.grow} icon={I.Plus} onPress={() => setAdding(true)}>
            {t('rental.unit.addTime')}
          </GhostButton>
        </View>
      ) : (
        <GhostButton onPress={() => actions.playOn(session)}>{t('rental.unit.playOn')}</GhostButton>
      )}
      <ScrollView style={styles.lines}>
        {live && <TimeRow session={session} outletId={outletId} />}
        {lines.map((line) => (
          <View key={line.id || line.local_id} style={[styles.line, { borderTopColor: theme.rowRule }]}>
            <Text style={styles.qty}>{line.line_kind === 'item' ? line.quantity : ''}</Text>
            <Text numberOfLines={2} style={[styles.name, styles.grow]}>
              {line.name}
            </Text>
            <Text style={styles.price}>{fmtNum(line.line_total)}</Text>
          </View>
        ))}
      </ScrollView>
      {amount !== undefined && (
        <View style={styles.total}>
          <Text style={[styles.name, styles.grow]}>{t('rental.unit.total')}</Text>
          <Rupiah amount={amount} style={styles.sum} />
        </View>
      )}
      <View style={styles.pair}>
        <GhostButton icon={I.Plus} style={styles.tall} onPress={() => actions.order(session)}>
          {t('rental.unit.order')}
        </GhostButton>
        <PrimaryCta
          testID="unit-stop-pay"
          style={styles.grow}
          label={t(live ? 'rental.unit.stopPay' : 'rental.unit.pay')}
          onPress={() => (live ? actions.stopAndPay : actions.pay)(session)}
        />
      </View>
      {isAdding && (
        <AddTimeSheet
          code={code}
          onClose={() => setAdding(false)}
          onAdd={(minutes) => {
            setAdding(false);
            actions.addTime(session, minutes);
          }}
        />
      )}
    </>
  );
}

/** The time so far, which stands on no bill yet. */
function TimeRow({ session, outletId }: { session: NonNullable<BoardTile['session']>; outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const price = timeSoFar(session, rentalNow(outletId));
  if (!price) return null;
  const minutes = price.billedMinutes + price.packageMinutesCovered;
  return (
    <View style={[styles.line, { borderTopColor: theme.rowRule }]}>
      <View style={styles.qty}>
        <I.Clock size={16} color={theme.textMuted} />
      </View>
      <Text numberOfLines={1} style={[styles.name, styles.grow]}>
        {t('rental.unit.timeTpl', { h: Math.floor(minutes / 60), m: minutes % 60 })}
      </Text>
      <Text style={styles.price}>{fmtNum(price.timeSubtotal)}</Text>
    </View>
  );
}

function timeSoFar(session: NonNullable<BoardTile['session']>, at: number) {
  try {
    return priceNow(session, at, true);
  } catch {
    return null;
  }
}

const styles = StyleSheet.create({
  pane: { flex: 1, minHeight: 0, gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  code: { flexShrink: 1, fontSize: 22, lineHeight: 28, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  clockRow: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between', gap: 12 },
  pair: { flexDirection: 'row', gap: 8 },
  tall: { minHeight: 52 },
  grow: { flex: 1, minWidth: 0 },
  lines: { flex: 1, minHeight: 0 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 52, borderTopWidth: 1 },
  qty: { width: 22, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  total: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  sum: { fontSize: 32, lineHeight: 38, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
