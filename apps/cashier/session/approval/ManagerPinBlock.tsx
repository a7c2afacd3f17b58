/*
 * Lays out an approval: who gives it, an optional reason, a way to ask the owner, and the keys for
 * the PIN. It keeps no state of its own: the parts read the choice and the digits from pin.state
 * and send touches back through pin.dispatch. It doesn't submit either; Enter on a keyboard goes
 * to onEnter, and a button for it is up to the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { Numpad } from '../../kit/pad/Numpad';
import { useIsPadTight } from '../../kit/pad/padRoom';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, Text } from '../../kit/text/Text';
import { PinDots } from '../gate/PinDots';
import { projectCachedStaff } from '../gate/rosterStaff';
import { StaffAvatarRail } from '../gate/StaffAvatarRail';
import { StaffRow } from '../gate/StaffRow';
import { OfflineApprovers } from './OfflineApprovers';
import type { ManagerPin } from './useManagerPin';
import type { ManagerChoice } from './useManagers';

export interface ReasonChip {
  id: string;
  label: string;
}

export interface ManagerPinBlockProps {
  pin: ManagerPin;
  managers: readonly ManagerChoice[];
  reasonChips?: readonly ReasonChip[];
  reasonLabel?: string;
  managerLabel?: string;
  pinLabel?: string;
  noManagersText?: string;
  /** No PIN approves it without a connection. */
  requireOnline?: boolean | undefined;
  hint?: string;
  /** Asks the owner from afar. */
  onRequestOwner?: () => void;
  /**
   * Greys out the owner's button and changes its text; without onRequestOwner there is no button
   * to change.
   */
  requestOwnerOffline?: boolean;
  lead?: string;
  summary?: ReactNode;
  /**
   * Hides the list alone. The managers are still needed, since Digits takes the name from them and
   * is off when there are none.
   */
  hideManagers?: boolean;
  /**
   * Puts the keys beside the rest instead of below it, and lists the approvers as rows instead of
   * a rail.
   */
  columns?: boolean;
  /** Much stands above the keys. */
  compact?: boolean;
  /** For the lowest windows, where the keys fill the height. */
  low?: boolean;
  onEnter?: () => void;
  children?: ReactNode;
}

/** Who approves, and their PIN. */
export function ManagerPinBlock(props: ManagerPinBlockProps) {
  const { columns, compact } = props;
  return (
    <View style={columns ? styles.columns : { gap: compact ? 8 : 16 }}>
      <View style={[styles.about, columns && styles.column]}>
        {props.summary}
        {props.lead ? <Text style={styles.lead}>{props.lead}</Text> : null}
        {props.hideManagers ? null : <Approvers {...props} />}
        {props.reasonChips?.length ? <Reasons {...props} chips={props.reasonChips} /> : null}
        {props.children}
        <RequestOwner {...props} />
      </View>
      <View style={columns && styles.column}>
        <Digits {...props} />
      </View>
    </View>
  );
}

function Label({ children }: { children: string }) {
  return <MutedText style={styles.label}>{children}</MutedText>;
}

function Approvers({ pin, managers, columns, ...props }: ManagerPinBlockProps) {
  const t = useT();
  // With nobody to pick, the label and list give way to OfflineApprovers, which gets the text to
  // fall back on.
  if (managers.length === 0) {
    return (
      <OfflineApprovers
        requireOnline={props.requireOnline}
        otherwise={props.noManagersText ?? t('approval.noManagers')}
      />
    );
  }
  // Ignored while busy, so that the choice can't change under a PIN that is already being checked.
  const pick = (staffId: string) => !pin.state.busy && pin.dispatch({ type: 'pickStaff', staffId });
  // The gate's components take staff records, so each choice is turned into one; the ids they hand
  // back are the managers' userIds.
  const staff = managers.map(({ userId, name, role }) =>
    projectCachedStaff({ staffId: userId, staffName: name, staffRole: role }),
  );
  return (
    <View>
      <Label>{props.managerLabel ?? t('approval.who')}</Label>
      {columns ? (
        <View style={styles.rows}>
          {staff.map((person) => (
            <StaffRow
              key={person.id}
              staff={person}
              selected={person.id === pin.state.staffId}
              onPress={() => pick(person.id)}
            />
          ))}
        </View>
      ) : (
        <StaffAvatarRail staff={staff} selectedId={pin.state.staffId} onSelect={pick} />
      )}
      <OfflineApprovers requireOnline={props.requireOnline} />
    </View>
  );
}

/**
 * One reason at a time: a chip is selected when its id equals the one in the state. The chips are
 * passed apart from the other props because the caller has already made sure that there are some.
 */
function Reasons({
  pin,
  chips,
  reasonLabel,
}: Pick<ManagerPinBlockProps, 'pin' | 'reasonLabel'> & { chips: readonly ReasonChip[] }) {
  const t = useT();
  return (
    <View style={styles.reasons}>
      <Label>{reasonLabel ?? t('approval.reason')}</Label>
      <View style={styles.chips}>
        {chips.map(({ id, label }) => (
          <SelectChip
            key={id}
            label={label}
            selected={pin.state.reason === id}
            disabled={pin.state.busy}
            onPress={() => pin.dispatch({ type: 'reason', reason: id })}
          />
        ))}
      </View>
    </View>
  );
}

function RequestOwner({ pin, onRequestOwner, requestOwnerOffline }: ManagerPinBlockProps) {
  const t = useT();
  if (!onRequestOwner) return null;
  return (
    <GhostButton disabled={requestOwnerOffline || pin.state.busy} onPress={onRequestOwner}>
      {t(requestOwnerOffline ? 'approval.askOwnerOffline' : 'approval.askOwner')}
    </GhostButton>
  );
}

/**
 * The label names the chosen manager unless pinLabel overrides it. Below the dots, the line for
 * errors and hints keeps a minimum height, so the keys don't jump when a short message appears;
 * where room is tight that reserve is given up.
 */
function Digits({ pin, compact, low, ...props }: ManagerPinBlockProps) {
  const t = useT();
  // An error marks the dots as wrong only while no digit is typed, so the mark goes with the first
  // new digit even if the error is still set.
  const { digits, busy, error, staffId } = pin.state;
  // Measured by the pad, whereas low comes from the caller. Either one drops the label and sets
  // the dots to 32; otherwise they get 44 when compact and 56 when not.
  const hasNoRoom = useIsPadTight();
  // Undefined while nobody is chosen or the chosen one isn't in the list; the label then stays
  // general.
  const name = props.managers.find(({ userId }) => userId === staffId)?.name;
  const label = props.pinLabel ?? (name ? t('approval.pinOfTpl', { name }) : t('approval.pin'));
  // Without managers a typed PIN would belong to nobody.
  const off = busy || props.managers.length === 0;
  return (
    <View>
      {!low && !hasNoRoom && (
        <MutedText numberOfLines={1} style={[styles.label, styles.centred]}>
          {label}
        </MutedText>
      )}
      <View style={{ marginTop: low ? 0 : compact ? 4 : 10 }}>
        <PinDots
          filled={digits.length}
          height={low || hasNoRoom ? 32 : compact ? 44 : 56}
          wrong={error !== null && digits === ''}
          off={off}
        />
      </View>
      <View style={[styles.status, { minHeight: hasNoRoom ? 0 : compact ? 26 : 44 }]}>
        {error ? (
          <ProblemText style={styles.message}>{error}</ProblemText>
        ) : (
          <MutedText style={styles.message}>{props.hint ?? ''}</MutedText>
        )}
      </View>
      <Numpad
        leftKey={{ k: 'clear' }}
        keyHeight={60}
        disabled={off}
        onDigit={(d) => pin.dispatch({ type: 'digit', d })}
        onBackspace={() => pin.dispatch({ type: 'backspace' })}
        onClear={() => pin.dispatch({ type: 'clear' })}
        keyboard={{ onEnter: props.onEnter }}
      />
    </View>
  );
}

/**
 * The two columns share the width equally. Their minWidth of 0 lets them shrink below their
 * content, so a long name can't push the keys aside.
 */
const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: 32 },
  column: { flex: 1, minWidth: 0 },
  about: { gap: 16 },
  lead: { fontSize: 15, lineHeight: 22 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  centred: { textAlign: 'center' },
  rows: { marginTop: 8, gap: 4 },
  reasons: { gap: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  status: { justifyContent: 'center', paddingVertical: 4 },
  message: { fontSize: 13, lineHeight: 18, fontWeight: '600', textAlign: 'center' },
});
