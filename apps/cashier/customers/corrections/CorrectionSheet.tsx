/*
 * Collects a direction, an amount and a reason, and hands them to the caller's `save` as one
 * signed number. Every figure on the sheet is derived anew at each render from the typed text and
 * the direction, so the preview, the sum to be approved and the saved value agree. Saving passes
 * first through the approval guard and then through `attempt`, which holds the busy state and the
 * problem text. The sheet closes after a success, and also after a failure that left an open write
 * for this member.
 */
import type { AskableKey } from '@meradin/domain/access/askable';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { openWriteOf } from '../../api/customers/memberWrites';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { padMoney } from '../../kit/pad/padValue';
import { ProblemText } from '../../kit/text/ProblemText';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useGuarded } from '../../session/approval/useGuarded';

/**
 * The pad's ceiling while adding. While taking, the balance is the ceiling instead.
 */
const MOST = 100_000_000;
/**
 * Counted after trimming, so blanks alone never make a reason.
 */
const SHORTEST_REASON = 3;

export interface CorrectionSheetProps {
  /**
   * Needed after a failed save, to look up whether a write for this member is still open.
   */
  memberId: string;
  title: string;
  subtitle: string;
  /** Whoever may not do it alone asks somebody who may. */
  capability: AskableKey;
  /** As much of it can be taken away. */
  balance: number;
  /**
   * Chooses the rupiah format and the money pad; without it amounts are plain counts, such as
   * points.
   */
  isMoney?: boolean;
  /** Nothing can be added. */
  takesOnly?: boolean;
  /** It can only be all of this. */
  fixed?: number;
  /** Usual ones, to tap instead of typing. */
  reasons?: readonly string[];
  /** What comes of it, while it is typed; below zero what is taken away. */
  about: (change: number) => string;
  submitLabel: string;
  /** `approval` is the token of the manager who agreed. */
  save: (change: number, reason: string, approval: string | undefined) => Promise<unknown>;
  /**
   * Runs only once `save` has resolved, and before `onClose`. A write whose outcome is unknown
   * closes the sheet without it.
   */
  onSaved: () => void;
  onClose: () => void;
}

/** Changes what a member has, for a reason that the owner can read later. */
export function CorrectionSheet(props: CorrectionSheetProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { title, balance, isMoney, takesOnly = false, onSaved, onClose } = props;
  // With `takesOnly` the tabs aren't drawn, so this first value stays for as long as the sheet is
  // open.
  const [direction, setDirection] = useState<'add' | 'take'>(takesOnly ? 'take' : 'add');
  const [typed, setTyped] = useState('');
  const [reason, setReason] = useState('');
  const { busy, problem, attempt } = useAttempt({ failedKey: 'correction.failed' });
  // Only a status of "offline" locks the button, and its label then says why.
  const isOffline = useOnlineStatus() === 'offline';
  const isTaking = direction === 'take';
  // A fixed amount wins over typed text, and its pad isn't drawn. Zero is a valid number here but
  // keeps the button locked.
  const amount = props.fixed ?? padMoney(typed);
  // The sign carries the direction to `about` and `save`: 5,000 typed under "take" becomes −5,000.
  const change = isTaking ? -amount : amount;
  // The amount itself has no sign, so it is put in front here, for points and money alike.
  const sum = `${isTaking ? '−' : '+'}${isMoney ? fmtIDR(amount) : fmtNum(amount)}`;
  // Whoever agrees does so to this sum.
  const guard = useGuarded(props.capability, { subtitle: `${title}: ${sum}`, requireOnline: true });
  // The pad's own limit isn't enough, because changing the direction keeps what was typed: 80,000
  // entered to add is too much to take from 50,000. A fixed amount never passes the pad at all: a
  // top-up of 100,000 can't be taken back once only 70,000 is left.
  const isTooMuch = isTaking && amount > balance;
  const isReady = amount > 0 && !isTooMuch && reason.trim().length >= SHORTEST_REASON;

  // The approval comes first, as its token has to go along with the write.
  const save = useOneAtATime(() =>
    guard.run((approval) =>
      attempt(async () => {
        // A failure with an open write means that the change may have been booked, so it is
        // swallowed and the sheet closes, lest somebody enter it twice. Any other failure goes on
        // to `attempt` and skips `onClose`, which leaves the amount and reason in place for
        // another try.
        try {
          await props.save(change, reason.trim(), approval?.token);
          onSaved();
        } catch (failure) {
          // The member's page says so, and offers to make sure.
          if (!openWriteOf(props.memberId)) throw failure;
        }
        onClose();
      }),
    ),
  );

  // Tapped reasons land in the same field as typed ones, so they can still be edited; a chip is
  // marked only while the text equals it exactly. The chip for the whole balance likewise just
  // fills in the pad's text.
  return (
    <ButtonSheet
      title={title}
      subtitle={props.subtitle}
      busy={busy}
      onClose={onClose}
      label={isOffline ? t('paysheet.needsInternet') : props.submitLabel}
      disabled={!isReady || isOffline}
      onPress={() => void save()}
    >
      <View style={styles.form}>
        {!takesOnly && (
          <SegmentedTabs
            fullWidth
            segments={[
              { id: 'add', label: t('correction.add') },
              { id: 'take', label: t('correction.take') },
            ]}
            value={direction}
            onChange={setDirection}
          />
        )}
        {props.fixed === undefined && (
          <PadAmountTile
            title={title}
            value={typed}
            onChange={setTyped}
            mode={isMoney ? 'money' : 'count'}
            max={isTaking ? balance : MOST}
            disabled={busy}
            primaryLabel={t('correction.next')}
            fontSize={28}
          />
        )}
        {takesOnly && props.fixed === undefined && balance > 0 && (
          <View style={styles.reasons}>
            <SelectChip
              label={t('correction.all')}
              selected={amount === balance}
              disabled={busy}
              onPress={() => setTyped(String(balance))}
            />
          </View>
        )}
        <Text style={[styles.about, { color: isTooMuch ? theme.tonesRose.fg : theme.textSub }]}>
          {isTooMuch
            ? t('correction.mostTpl', { amount: isMoney ? fmtIDR(balance) : fmtCount(balance) })
            : props.about(change)}
        </Text>
        {props.reasons && (
          <View style={styles.reasons}>
            {props.reasons.map((each) => (
              <SelectChip
                key={each}
                label={each}
                selected={each === reason}
                disabled={busy}
                onPress={() => setReason(each)}
              />
            ))}
          </View>
        )}
        <TextField
          value={reason}
          onChangeText={setReason}
          editable={!busy}
          maxLength={200}
          placeholder={t('correction.reason')}
          accessibilityLabel={t('correction.reason')}
        />
        <ProblemText style={styles.error}>{problem}</ProblemText>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: 12, paddingBottom: 8 },
  reasons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  about: { fontSize: 15, lineHeight: 21 },
  error: { fontSize: 14, lineHeight: 19, fontWeight: '600' },
});
