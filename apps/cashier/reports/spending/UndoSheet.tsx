/*
 * Asks for a reason and then takes back one entry, by a call that depends on its kind. A till
 * pay-out is classified as not happened, a payment to staff is undone as a payout, and the rest is
 * voided as an expense. The advice above the field follows the same kinds, and tells what the undo
 * means for the drawer. When it succeeds, a toast names the amount and onDone tells the caller;
 * otherwise the sheet stays open with the problem.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { undoPayout } from '../../api/service/staffPayouts';
import { classifyPayOuts } from '../../api/shift/classifyPayOuts';
import { type PengeluaranEntry, voidExpenseFromTill } from '../../api/shift/spending';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { NoteRow } from '../../shift/NoteRow';
import { isPaidToStaff } from './spendingRows';

/**
 * Counted after trimming, so spaces don't help to reach it.
 */
const MIN_REASON = 3;

/** Takes back an expense, or a pay-out that never happened; of a wrong amount it says what to do instead. */
export function UndoSheet(props: {
  entry: PengeluaranEntry;
  title: string;
  onClose: () => void;
  onDone: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const isOnline = useOnlineStatus() === 'online';
  const { entry, onClose, onDone } = props;
  // Decides the call, the title, the button and whether the advice on wrong amounts is shown.
  const isPayOut = entry.kind === 'till';
  const isStaff = isPaidToStaff(entry);
  // The same for every try, so that a lost answer doesn't read as somebody else's change.
  const [client_event_id] = useState(newClientEventId);
  const [reason, setReason] = useState('');
  const { busy, problem, setError, attempt } = useAttempt();
  // Spreading counts code points, so an emoji of two UTF-16 units is one character here. "ok" is
  // too short, " abc " is enough.
  const isSaid = [...reason.trim()].length >= MIN_REASON;

  const undo = async () => {
    // Checked here as well as on the button, so a press without a reason gets an explanation and
    // sends nothing.
    if (!isSaid) return setError(t('error.code.reasonMissing'));
    await attempt(async () => {
      if (isPayOut) {
        const payOut = { id: entry.entry_id, seq: entry.seq };
        // Taking back a pay-out is an answer to what it was for, with 'not_happened' as the
        // purpose. The movement itself isn't deleted from here.
        const said = { purpose: { kind: 'not_happened' as const }, reason: reason.trim(), client_event_id };
        const [result] = await classifyPayOuts([payOut], said);
        // A refusal comes back as a status and not as an exception, so it has to be looked at.
        // Returning here skips the toast and onDone.
        if (result && result.status !== 'ok') return setError(t('pgFix.refused'));
      } else if (isStaff) await undoPayout(entry.entry_id, { reason: reason.trim(), client_event_id });
      else await voidExpenseFromTill(entry.entry_id, { reason: reason.trim(), client_event_id });
      // Reached after the server has taken the change. A call that throws ends the attempt before
      // this line.
      toast.show(t('pgFix.doneTpl', { amount: fmtIDR(entry.amount_minor) }), { tone: 'success' });
      onDone();
    });
  };

  // A payment to staff gets its own wording once the shift is closed.
  const closed = isStaff ? 'till.wrong.counted' : 'pgFix.shiftClosed';
  // Money from the bank never touched the drawer, so it gives null and the general text is shown.
  // For drawer money it matters whether the shift has been closed, as the text differs.
  const drawer = entry.money_source !== 'drawer' ? null : entry.shift_closed_at ? closed : 'pgFix.shiftOpen';
  return (
    <ButtonSheet
      width={520}
      title={t(isPayOut ? 'pgFix.wrong.title' : 'pgFix.void.title')}
      subtitle={`${props.title} · ${fmtIDR(entry.amount_minor)}`}
      busy={busy}
      onClose={onClose}
      tone="danger"
      testID="undo-spending"
      label={t(isPayOut ? 'pgFix.wrong.cta' : 'pgFix.void.cta')}
      inactive={!isSaid}
      disabled={!isOnline}
      onPress={undo}
    >
      <View style={styles.body}>
        {isPayOut && (
          <>
            <Advice title={t('pgFix.wrong.tooMuch')} text={t('pgFix.wrong.tooMuchBody')} />
            <Advice title={t('pgFix.wrong.tooLittle')} text={t('pgFix.wrong.tooLittleBody')} />
          </>
        )}
        <Advice
          title={t(isPayOut ? 'pgFix.wrong.never' : 'pgFix.void.lead')}
          text={drawer ? t(drawer) : t('pgFix.void.stays')}
        />
        {isStaff && <Advice title={t('payouts.undoBoth')} text={t('payouts.undoBothBody')} />}
        <TextField
          value={reason}
          onChangeText={busy ? undefined : setReason}
          placeholder={t('pgFix.reasonPlaceholder')}
          accessibilityLabel={t('pgFix.reason')}
          maxLength={200}
          purpose="note"
        />
        {!isOnline && <NoteRow tone={theme.tonesGold} icon={I.CloudOff} text={t('pgFix.needsOnline')} />}
        {problem && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={problem} alert />}
      </View>
    </ButtonSheet>
  );
}

/**
 * A heading with its explanation, used for each piece of advice in the sheet.
 */
function Advice({ title, text }: { title: string; text: string }) {
  return (
    <View style={styles.advice}>
      <Text style={styles.title}>{title}</Text>
      <SubText style={styles.text}>{text}</SubText>
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: 14 },
  advice: { gap: 2 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  text: { fontSize: 14, lineHeight: 20 },
});
