/*
 * Shows the people of the outlet beside a PIN column and lets one of them sign in. usePinGate
 * holds the list, the choice and the typed digits, and the components here only draw its state and
 * pass presses back to it. A problem with the list replaces both halves by a message, from which a
 * first person can be made. The number of people and the screen decide whether the halves stand
 * side by side or stacked.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SheetSkeleton } from '../../kit/load/SheetSkeleton';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CreateStaffOverlay } from './CreateStaffOverlay';
import { GateFrame, useGateLayout } from './GateFrame';
import { PIN_COLUMN_WIDTH, pinColumnMetrics } from './gateLayout';
import { greetingKey, nowLine } from './greeting';
import { PinColumn } from './PinColumn';
import { PinColumnFoot } from './PinColumnFoot';
import { RosterMessage } from './RosterMessage';
import { StaffRow } from './StaffRow';
import { useMinute } from './useMinute';
import { usePinGate } from './usePinGate';

/** In less room the greeting would break the line. */
const GREETS_FROM = 1100;

/**
 * The sign-out goes to the frame and the problem message. The other two are passed on together to
 * the foot of the PIN column.
 */
export interface LoginProps {
  onCreatePin: () => void;
  /** The owner works alone, and the PIN may wait. */
  onSkip?: () => void;
  onSignOut: () => void;
}

/** The tablet's gate: faces at the left, the PIN at the right. */
export function Login({ onSignOut, ...ways }: LoginProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const now = useMinute();
  const [createsStaff, setCreatesStaff] = useState(false);
  const gate = usePinGate();
  // The number of people shapes the card, so the layout can change once the list has loaded.
  const layout = useGateLayout(gate.staff.length);
  const { selected, entry, needsFirstPin, handBack } = gate;
  // With a card 1100 wide the greeting stands before the question; at 1099 the question stands
  // alone.
  const greeting = layout.cardWidth >= GREETS_FROM ? `${t(greetingKey(now))} ` : '';

  // Comes before the normal view, so no PIN can be typed while the list has a problem. The form
  // for a new person exists only in this branch, and making one reloads the list.
  if (gate.problem) {
    return (
      <GateFrame layout={layout} onSignOut={onSignOut}>
        <RosterMessage
          problem={gate.problem}
          handBack={gate.handBack}
          onRetry={gate.reload}
          onCreate={() => setCreatesStaff(true)}
          onSignOut={onSignOut}
        />
        <CreateStaffOverlay
          open={createsStaff}
          onClose={() => setCreatesStaff(false)}
          onCreated={gate.reload}
        />
      </GateFrame>
    );
  }

  // The chosen row is found by identity, so the selected person has to be the same object as the
  // one in the list. While a PIN is being checked the rows are locked, and the choice can't change
  // under it.
  const rows = gate.staff.map((staff) => (
    <View key={staff.id} style={layout.columns === 2 ? styles.half : styles.whole}>
      <StaffRow
        staff={staff}
        selected={staff === selected}
        narrow={layout.narrowRows}
        disabled={entry.busy}
        onPress={() => gate.choose(staff.id)}
      />
    </View>
  ));
  // Stacked, the names lie in a plain view because the whole page scrolls; side by side, the list
  // scrolls by itself and the keys stay in place. A hand-back replaces both the question and the
  // line with the time. A person without a PIN can be chosen, but the keys stay locked and the
  // label says why.
  return (
    <GateFrame layout={layout} onSignOut={onSignOut} chosenId={selected?.id}>
      <View style={[styles.roster, layout.stacked && styles.above]}>
        <Text role="heading" style={styles.title}>
          {handBack?.title ?? `${greeting}${t('gate.who')}`}
        </Text>
        <MutedText style={styles.lead}>{handBack?.summary ?? nowLine(now, locale)}</MutedText>
        {gate.loading && <SheetSkeleton />}
        {layout.stacked ? (
          <View style={[styles.list, styles.people]}>{rows}</View>
        ) : (
          <ScrollView style={styles.list} contentContainerStyle={styles.people}>
            {rows}
          </ScrollView>
        )}
        {gate.isShortened && <MutedText style={styles.note}>{t('gate.onlyKnownHere')}</MutedText>}
      </View>
      <View
        style={[
          styles.code,
          { borderColor: theme.surfaceBorder },
          layout.stacked ? styles.below : styles.beside,
        ]}
      >
        <PinColumn
          metrics={pinColumnMetrics(layout.compact, layout.tight)}
          title={selected?.name ?? t('gate.chooseFirst')}
          label={t(needsFirstPin ? 'gate.noPinYet' : selected ? 'gate.enterPin' : 'gate.chooseFirstHint')}
          disabled={!selected || entry.busy || needsFirstPin}
          pin={entry.pin}
          wrong={entry.refusal?.wrong}
          message={entry.refusal?.message}
          shakeStyle={entry.shakeStyle}
          onDigit={entry.onDigit}
          onBackspace={entry.onBackspace}
          onClear={entry.onClear}
          footer={<PinColumnFoot gate={gate} {...ways} />}
        />
      </View>
    </GateFrame>
  );
}

/**
 * Two halves and the gap of 8 fill a row: at a width of 1000 each starts at 490 and grows to 496.
 * The maximum keeps a last, single person from stretching across both columns.
 */
const styles = StyleSheet.create({
  roster: { flex: 1, minWidth: 0, paddingTop: 28, paddingHorizontal: 20 },
  above: { flexBasis: 'auto', paddingHorizontal: 16 },
  title: {
    paddingLeft: 16,
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 28,
    lineHeight: 36,
    letterSpacing: -0.42,
  },
  lead: { paddingLeft: 16, marginTop: 4, fontSize: 15, lineHeight: 20 },
  list: { marginTop: 20 },
  note: { paddingHorizontal: 16, paddingBottom: 24, fontSize: 14, lineHeight: 20 },
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingBottom: 20 },
  half: { width: '49%', flexGrow: 1, maxWidth: '49.6%' },
  whole: { width: '100%' },
  code: { paddingHorizontal: 40 },
  beside: { width: PIN_COLUMN_WIDTH, borderLeftWidth: 1 },
  below: { borderTopWidth: 1 },
});
