import { isCorrectable } from '@meradin/domain/shift/cashOut';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import type { Shift } from '../../api/shift/shifts';
import type { MovementRow } from '../../api/shift/tillMovements';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtWall } from '../../kit/format/clock';
import { fmtColumn, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Pill } from '../../kit/phone/Pill';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStaffSession } from '../../session/staffSession';
import { useCashCountBlind } from '../cashCount';
import { useShareDrawer } from '../useShareDrawer';
import { CorrectCashSheet } from './CorrectCashSheet';
import { countVerdict } from './countVerdict';
import { MOVEMENT_KINDS } from './movementKinds';
import { ReceiptPhotoBadge } from './photos/ReceiptPhotoBadge';
import { useTillMovements } from './useTillMovements';

/** What moved in and out of the drawer of a shift, the latest first. `isFlat` on a card of its own. */
export function MovementList(props: {
  shift: Pick<Shift, 'id' | 'outlet_id' | 'opened_at'>;
  isFlat?: boolean;
  /** What was counted twice can still be put right. */
  isRunning?: boolean;
  /** What those who serve got out of it. */
  commissionPaid?: number | undefined;
  onCorrected?: () => void;
}) {
  const { shift, isFlat = false, isRunning = false, commissionPaid = 0 } = props;
  const t = useT();
  const theme = useThemeOnly();
  const rows = useTillMovements(shift.id);
  const isBlind = useCashCountBlind(shift.outlet_id);
  const me = useStaffSession()?.staffId;
  const [wrong, setWrong] = useState<MovementRow | null>(null);
  if (!rows) return null;
  // Whoever works alone knows who it was.
  const withNames = rows.some((row) => row.approver_name || (row.actor_name && row.actor_user_id !== me));
  return (
    <View role="group" aria-label={t('till.history')}>
      <SubText style={[styles.heading, isFlat && styles.flush]}>{t('till.history')}</SubText>
      {rows.length === 0 && commissionPaid === 0 ? (
        <MutedText style={[styles.none, isFlat && styles.flush]}>{t('till.historyEmpty')}</MutedText>
      ) : (
        <View
          style={!isFlat && [styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
        >
          {commissionPaid > 0 && (
            <View style={styles.row}>
              <I.Percent size={20} color={theme.textMuted} />
              <Text style={[styles.title, styles.texts]}>{t('closeShift.cashTerm.staffPayout')}</Text>
              <Text style={styles.amount}>{fmtColumn(-commissionPaid)}</Text>
            </View>
          )}
          {rows.map((row, at) => (
            <Row
              key={row.client_event_id ?? row.id}
              row={row}
              offsetMin={outletUtcOffsetMin(shift.outlet_id)}
              isFirst={at === 0 && commissionPaid === 0}
              withNames={withNames}
              isBlind={isBlind}
              isRunning={isRunning}
              since={shift.opened_at}
              onPress={() => setWrong(row)}
            />
          ))}
        </View>
      )}
      {wrong && (
        <CorrectCashSheet
          row={wrong}
          isCounted={!isRunning}
          onSaved={props.onCorrected}
          onClose={() => setWrong(null)}
        />
      )}
    </View>
  );
}

function Row(props: {
  row: MovementRow;
  offsetMin: number;
  isFirst: boolean;
  withNames: boolean;
  isBlind: boolean;
  isRunning: boolean;
  /** When the drawer was counted for the opening. */
  since: string;
  /** Somebody has mistyped it. */
  onPress: () => void;
}) {
  const { row, offsetMin, isFirst, withNames, isBlind } = props;
  const { counted_minor: counted, expected_minor: expected } = row;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { icon: Icon, titleKey, sign } = MOVEMENT_KINDS[row.type];
  // Another till brought its float along when it joined the shift.
  const isFloat = row.purpose?.kind === 'opening_float';
  // A till without a connection told of it after the next shift had begun.
  const isInFloat = !isFloat && sign !== '' && Date.parse(row.created_at) < Date.parse(props.since);
  const canChange = isCorrectable(row) && !row.voided_at && !row.pending;
  const Frame = canChange ? Press : View;
  return (
    <Frame
      {...(canChange && { onPress: props.onPress })}
      style={[
        styles.row,
        !isFirst && { borderTopWidth: 1, borderColor: theme.rowRule },
        row.pending && styles.pending,
      ]}
    >
      <Icon size={20} color={theme.textMuted} />
      <View style={styles.texts}>
        <View style={styles.head}>
          <Text numberOfLines={1} style={styles.title}>
            {t(counted === undefined ? titleKey : 'till.count.done')}
          </Text>
          {row.manager_override_user_id && <Pill tone="gold">{t('till.managerTag')}</Pill>}
          {row.voided_at && <Pill>{t(isFloat ? 'shiftJoin.countedOnceTag' : 'pgFix.notHappened')}</Pill>}
          {isInFloat && <Pill>{t('closeShift.cashTerm.inFloat')}</Pill>}
          {row.pending && <Pill>{t('till.pendingBadge')}</Pill>}
          {row.type === 'pay_out' && (
            <ReceiptPhotoBadge record={{ ...row, clientEventId: row.client_event_id }} />
          )}
        </View>
        <MutedText numberOfLines={1} style={styles.reason}>
          {isFloat
            ? t('closeShift.row.opening')
            : counted !== undefined && expected !== undefined && !isBlind
              ? countVerdict(t, counted, expected)
              : row.reason}
        </MutedText>
        {withNames && row.actor_name && (
          <MutedText style={styles.reason}>
            {row.approver_name
              ? t('till.approvedTpl', { name: row.actor_name, approver: row.approver_name })
              : row.actor_name}
          </MutedText>
        )}
        {props.isRunning && isFloat && <SameDrawer row={row} />}
        {row.is_unproven && (
          <Text style={[styles.reason, { color: theme.tonesGold.fg }]}>{t('audit.unproven')}</Text>
        )}
      </View>
      <View style={styles.end}>
        {counted !== undefined && <Text style={styles.amount}>{fmtNum(counted)}</Text>}
        {sign !== '' && (
          <Text style={[styles.amount, row.voided_at !== undefined && styles.undone]}>
            {sign}
            {fmtNum(row.amount)}
          </Text>
        )}
        <MutedText style={styles.reason}>{fmtWall(Date.parse(row.created_at), offsetMin, locale)}</MutedText>
      </View>
      {canChange && <I.Chevron size={16} color={theme.textMuted} />}
    </Frame>
  );
}

/** Whoever had counted the drawer of the other till says so, and can take it back. */
function SameDrawer({ row: { shift_id, device_id, voided_at, amount } }: { row: MovementRow }) {
  const t = useT();
  const { busy, share, unshare } = useShareDrawer();
  if (!shift_id || !device_id) return null;
  const say = voided_at ? unshare : share;
  return (
    <GhostButton disabled={busy} onPress={() => void say(shift_id, device_id, amount)} style={styles.same}>
      {t(voided_at ? 'shiftJoin.undo' : 'shiftJoin.sameDrawer')}
    </GhostButton>
  );
}

const styles = StyleSheet.create({
  heading: { marginBottom: 8, marginLeft: 4, fontSize: 14, lineHeight: 19, fontWeight: '600' },
  none: { marginLeft: 4, fontSize: 14, lineHeight: 20 },
  flush: { marginLeft: 0 },
  card: { borderRadius: 16, paddingHorizontal: 14 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 60, paddingVertical: 8 },
  pending: { opacity: 0.65 },
  texts: { flex: 1, minWidth: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  reason: { fontSize: 13, lineHeight: 18 },
  undone: { textDecorationLine: 'line-through', fontWeight: '500' },
  end: { alignItems: 'flex-end' },
  same: { alignSelf: 'flex-start', marginTop: 6 },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
