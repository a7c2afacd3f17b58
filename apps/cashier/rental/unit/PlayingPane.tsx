import { staysUntil } from '@meradin/domain/rental/session/chosenEnd';
import { rentalUndoneEventIds } from '@meradin/domain/rental/session/undoneEvents';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { timeSpan } from '../../kit/format/timeSpan';
import { I } from '../../kit/icons/I';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { CartLine } from '../../order/cartLine';
import { useCan, useCapMode } from '../../session/permissions/useCan';
import { billsBeside } from '../bill/billsBeside';
import { sessionsOnBill } from '../bill/playing';
import { usePayWords } from '../bill/usePayWords';
import { usePlayOn } from '../bill/usePlayOn';
import { RunningClock } from '../board/RentalCard';
import { agreedRate, type BoardTile } from '../board/useRentalTiles';
import { fmtWallDay } from '../fmtWallDay';
import { prepaidLeft } from '../prepaid/prepaidLeft';
import { sessionGuest } from '../session/guest';
import { isLive } from '../session/reading';
import { rentalNow } from '../session/rentalStore';
import { BesideBill } from './BesideBill';
import { playsUntil } from './closing';
import { LongPlayNotice } from './LongPlayNotice';
import { NextBooking } from './NextBooking';
import type { UnitPageProps } from './pages/unitContext';
import { openUnitPage } from './unitPage';
import { useDueBy } from './useDueBy';
import { useUnitBill } from './useUnitBill';

/** Who plays, for how long, what it comes to, and what is done most. */
export function PlayingPane({ tile, ...props }: UnitPageProps & { tile: BoardTile }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { session, outletId, tableId, actions, codeOf } = props;
  const { record } = session;
  const bill = useUnitBill(session);
  const dueBy = useDueBy(session);
  const clock = (at: number) => fmtWall(at * 1000, record.snapshot.utcOffsetMin, locale);
  const now = rentalNow(outletId);
  const since = fmtWallDay(record.startedAt, {
    now,
    offsetMin: record.snapshot.utcOffsetMin,
    locale,
    t,
  });
  const again = usePlayOn();
  const live = isLive(session);
  const isPaused = session.status === 'paused';
  const mayPause = useCapMode('rental.session.pause') !== 'deny';
  const canGoOn = isPaused && mayPause;
  const perHour = agreedRate(session, now);
  const stays = isPaused ? staysUntil(session, now) : null;
  const prepaid = live ? prepaidLeft(session, now) : null;
  /** In minutes, for guests who have said how long they play or have paid for it ahead. */
  const left = stays === null ? prepaid : Math.max(0, Math.ceil((playsUntil(session, stays) - now) / 60));
  const guest = sessionGuest(session)?.name;
  const others = sessionsOnBill(session.order_id).filter(({ id }) => id !== session.id);
  const amount = bill?.due ?? (tile.right.kind === 'money' ? tile.right.minor : undefined);
  const end = tile.dueAt === null || isPaused ? null : playsUntil(session, tile.dueAt);
  // Of units that share a bill, each may end at another hour.
  const byThen = others.length > 0 ? null : dueBy(end, amount);
  const back = tile.right.kind === 'back' ? tile.right.minor : undefined;
  const time = bill?.lines.filter((line) => line.lineKind === 'time' && line.rentalSessionId === session.id);
  const undone = rentalUndoneEventIds(record.events);
  const copies =
    1 +
    record.events.filter(
      ({ payload, clientEventId }) => payload?.add === 'package' && !undone.has(clientEventId ?? ''),
    ).length;
  const howLong = (line: CartLine): string => {
    if (line.rentalDetail?.['afterPackage']) return t('rental.unit.afterPackage');
    const ofPackage = line === time?.[0] ? (record.terms.package?.durationMin ?? 0) * copies : 0;
    const minutes = ofPackage || Number(line.rentalDetail?.['billedMinutes']) || 0;
    return minutes > 0 ? timeSpan(minutes, t) : '';
  };
  const { reason } = record.events.findLast(({ type }) => type === 'paused')?.payload ?? {};

  const mayStop = useCan('rental.session.operate');
  const words = usePayWords();
  const stopPay = (
    <PrimaryCta
      testID="unit-stop-pay"
      size="md"
      style={[styles.grow, styles.tall]}
      label={back ? t('paysheet.handBackCta') : live ? words.stopPay : words.pay}
      amount={back ?? amount}
      disabled={live && !mayStop}
      onPress={() => (live ? actions.stopAndPay : actions.pay)(session)}
    />
  );
  return (
    <>
      <MutedText numberOfLines={1} style={styles.sub}>
        {[guest, t('rental.unit.sinceTpl', { time: since })].filter(Boolean).join(', ')}
      </MutedText>
      <View style={styles.clockRow}>
        <RunningClock tile={tile} outletId={outletId} ink={theme.textMuted} size={44} />
        <View style={styles.until}>
          <MutedText style={styles.sub}>
            {end !== null
              ? t('rental.do.untilTpl', { time: clock(end) })
              : left !== null
                ? t('rental.prepaid.leftTpl', { time: timeSpan(left, t) })
                : live && perHour !== null && t('rental.card.perHourTpl', { price: fmtNum(perHour) })}
          </MutedText>
          {byThen !== null && (
            <MutedText style={styles.sub}>{t('rental.do.byThenTpl', { amount: fmtIDR(byThen) })}</MutedText>
          )}
        </View>
      </View>
      {live && <LongPlayNotice session={session} goOn={() => actions.stopAndPay(session)} />}
      {isPaused && (
        <SubText style={styles.sub}>
          {[
            typeof reason === 'string' && reason && t('rental.do.pausedTpl', { reason }),
            tile.autoAt?.kind === 'resume' && t('rental.do.resumesTpl', { time: clock(tile.autoAt.at) }),
          ]
            .filter(Boolean)
            .join('. ')}
        </SubText>
      )}
      {live && <NextBooking {...props} />}
      {live ? (
        <View style={styles.pair}>
          {canGoOn && (
            <GhostButton
              style={styles.grow}
              accessibilityLabel={words.stopPay}
              disabled={!mayStop}
              onPress={() => actions.stopAndPay(session)}
            >
              {words.stopPay}
            </GhostButton>
          )}
          {!isPaused && mayPause && (
            <GhostButton
              testID="unit-pause"
              style={styles.grow}
              icon={I.Hold}
              onPress={() => openUnitPage(tableId, 'pause')}
            >
              {t('rental.unit.pause')}
            </GhostButton>
          )}
          <GhostButton
            testID="unit-time"
            style={styles.grow}
            icon={I.Plus}
            onPress={() => openUnitPage(tableId, 'time')}
          >
            {t('rental.unit.addTime')}
          </GhostButton>
        </View>
      ) : (
        <GhostButton disabled={again.busy} onPress={() => again.playOn(session)}>
          {t('rental.unit.playOn')}
        </GhostButton>
      )}
      {again.question}
      <ScrollView style={styles.lines}>
        {billsBeside(session.order_id)
          .filter(({ table_id }) => table_id === tableId)
          .map((other) => (
            <BesideBill
              key={other.id}
              bill={other}
              code={props.code}
              onPress={() => actions.order({ order_id: other.id })}
            />
          ))}
        {bill?.lines.map((line) => (
          <BillLine key={line.id} line={line} howLong={howLong(line)} />
        ))}
      </ScrollView>
      <View style={[styles.sums, { borderTopColor: theme.rowRule }]}>
        {others.length > 0 && (
          <SubText style={styles.sub}>
            {t('rental.do.othersTpl', { units: others.map(({ table_id }) => codeOf(table_id)).join(', ') })}
          </SubText>
        )}
        {bill?.added.map(({ label, amount: part }) => (
          <View key={label} style={styles.added}>
            <SubText style={[styles.small, styles.grow]}>{label}</SubText>
            <Rupiah amount={part} style={styles.small} />
          </View>
        ))}
        {amount !== undefined && (
          <View style={styles.total}>
            <Text style={[styles.name, styles.grow]}>{t('rental.unit.total')}</Text>
            <Rupiah amount={amount} style={styles.sum} />
          </View>
        )}
      </View>
      <View style={styles.pair}>
        <GhostButton icon={I.Plus} style={styles.tall} onPress={() => actions.order(session)}>
          {t('rental.unit.order')}
        </GhostButton>
        {canGoOn ? (
          <PrimaryCta
            testID="unit-resume"
            style={styles.grow}
            label={t('rental.unit.resume')}
            onPress={() => actions.resume(session)}
          />
        ) : (
          stopPay
        )}
      </View>
    </>
  );
}

function BillLine({ line, howLong }: { line: CartLine; howLong: string }) {
  const theme = useThemeOnly();
  const { lineKind } = line;
  const isTime = lineKind === 'time';
  return (
    <View style={[styles.line, { borderTopColor: theme.rowRule }]}>
      <View style={styles.qty}>
        {isTime ? (
          <I.Clock size={16} color={theme.textMuted} />
        ) : (
          <Text style={styles.count}>{lineKind === 'time_adjust' ? '' : line.qty}</Text>
        )}
      </View>
      <View style={styles.grow}>
        <Text numberOfLines={2} style={styles.name}>
          {line.name}
        </Text>
        {isTime && howLong !== '' && <MutedText style={styles.sub}>{howLong}</MutedText>}
      </View>
      <Text style={styles.price}>{fmtNum(line.price * line.qty + (line.lineAddOn ?? 0))}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  clockRow: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between', gap: 12 },
  until: { flexShrink: 1, alignItems: 'flex-end' },
  pair: { flexDirection: 'row', gap: 8 },
  tall: { minHeight: 52 },
  grow: { flex: 1, minWidth: 0 },
  lines: { flexGrow: 1, flexShrink: 1, minHeight: 0 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 48, borderTopWidth: 1 },
  qty: { width: 22 },
  count: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  sums: { gap: 4, paddingTop: 8, borderTopWidth: 1 },
  added: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  small: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  total: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  sum: { fontSize: 32, lineHeight: 38, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
