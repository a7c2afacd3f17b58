/*
 * Shows one chosen entry of the board in two separate parts: its details, and the buttons that act
 * on it. Both take the same card, whose lane decides the colours, the help text and which buttons
 * appear. The facts are worked out by the caller and turned into rows here. Deleting, sending
 * again and billing go back to the caller through callbacks, while recording a missed rental goes
 * straight to rentalSlots.
 */
import { StyleSheet, View } from 'react-native';
import type { EntryOf } from '../api/outbox/queue/entry';
import { isTooLate } from '../api/outbox/queue/kinds';
import { isLateRound } from '../api/outbox/refused/lateLines';
import { canRecordMissed } from '../api/outbox/refused/missedRental';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { AmountText } from '../kit/pad/AmountText';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { type EntryFacts, factRows } from './entryFacts';
import { rejectedHelpKey, waitingHelpKey } from './laneTexts';
import { rentalSlots } from './recordMissed';
import type { EntryCard } from './syncBoard';
import { syncErrorCopy } from './syncErrorCopy';
import { useEntryTime } from './useEntryTime';

/** How much, why it is still here, what to do about it, and what was in it. */
export function EntryDetail({ card, facts }: { card: EntryCard; facts: EntryFacts }) {
  const t = useT();
  const theme = useThemeOnly();
  const timeOf = useEntryTime();
  // The lane comes with the card and isn't derived from the entry here. An amount of 0 is still
  // shown further down, as the check there is against null.
  const { entry, lane } = card;
  // Rose for what was refused and steel for what is being sent; any other lane, such as waiting or
  // stale, falls through to gold.
  const { bg, fg } =
    lane === 'rejected' ? theme.tonesRose : lane === 'sending' ? theme.tonesSteel : theme.tonesGold;
  // The help line is there in any lane, whereas the reason above it needs a lastError. An entry
  // that has merely not been sent yet thus gets the help text alone.
  const helpKey = lane === 'rejected' ? rejectedHelpKey(entry) : waitingHelpKey(entry, lane);
  return (
    <View style={styles.detail}>
      {facts.amountMinor !== null && <AmountText size={32}>{fmtIDR(facts.amountMinor)}</AmountText>}
      <View style={[styles.why, { backgroundColor: bg }]}>
        {entry.lastError && (
          <Text style={[styles.reason, { color: fg }]}>{syncErrorCopy(entry.lastError, t, entry.kind)}</Text>
        )}
        <Text style={[styles.help, { color: fg }]}>{t(helpKey)}</Text>
      </View>
      <View>
        {factRows(facts, t, timeOf).map(({ label, value, muted }, at) => (
          <View key={label} style={[styles.row, at > 0 && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
            <MutedText style={styles.label}>{label}</MutedText>
            <Text style={[styles.value, muted && { color: theme.textMuted, fontWeight: '400' }]}>
              {value}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

/** What is under way by itself needs nobody: it can neither be sent again nor deleted. */
export const hasActions = ({ lane }: EntryCard) => lane === 'rejected' || lane === 'stale';

/**
 * In the stale lane the conditions below leave just the delete button, since the others all ask
 * for the rejected lane.
 */
export function EntryActions(props: {
  card: EntryCard;
  /**
   * Blocks deleting and sending again while it is true, so that the same entry isn't acted on
   * twice.
   */
  busy: boolean;
  onResend: () => void;
  /**
   * Takes an addLines entry and no other kind: isLateRound has to narrow the entry before it can
   * be passed on.
   */
  onBillLateRound: (round: EntryOf<'addLines'>) => void;
  onDelete: () => void;
}) {
  const t = useT();
  const { busy } = props;
  const { entry, lane } = props.card;
  // Either false or the id of the table, so it serves both as the condition and as the argument.
  // When it is set, recording the missed rental becomes the main button and sending again steps
  // back to a ghost button; the main resend button is then left out, so the two never stand
  // together.
  const tableId = lane === 'rejected' && canRecordMissed(entry) && entry.tableId;
  return (
    <View style={styles.actions}>
      {tableId && (
        <PrimaryCta
          label={t('rental.missed.row')}
          icon={I.Clock}
          onPress={() => rentalSlots.recordMissed(tableId)}
        />
      )}
      <View style={styles.line}>
        <GhostButton
          tone="danger"
          icon={I.Trash}
          disabled={busy}
          onPress={props.onDelete}
          style={styles.button}
        >
          {t('sync.delete')}
        </GhostButton>
        {tableId && (
          <GhostButton icon={I.Refresh} disabled={busy} onPress={props.onResend} style={styles.button}>
            {t('sync.resend')}
          </GhostButton>
        )}
        {lane === 'rejected' && !tableId && !isTooLate(entry) && (
          <PrimaryCta
            label={t('sync.resend')}
            icon={I.Refresh}
            busy={busy}
            onPress={props.onResend}
            style={styles.main}
          />
        )}
        {lane === 'rejected' && isLateRound(entry) && (
          <PrimaryCta
            label={t('sync.lateRound.bill')}
            icon={I.Plus}
            busy={busy}
            onPress={() => props.onBillLateRound(entry)}
            style={styles.main}
          />
        )}
      </View>
    </View>
  );
}

/**
 * In the button line, main takes twice the share of button: with 308 to fill and a gap of 8,
 * deleting gets 100 and the main action 200. The fixed label width of 112 keeps the values of all
 * rows in one column.
 */
const styles = StyleSheet.create({
  detail: { gap: 16 },
  why: { borderRadius: 14, padding: 14, gap: 4 },
  reason: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  help: { fontSize: 14, lineHeight: 20 },
  row: { flexDirection: 'row', gap: 12, paddingVertical: 10 },
  label: { width: 112, fontSize: 14, lineHeight: 20 },
  value: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  actions: { flex: 1, gap: 8 },
  line: { flexDirection: 'row', gap: 8 },
  button: { flex: 1 },
  main: { flex: 2 },
});
