/*
 * Shows the people at this till as tiles and, once usePinGate has one selected, swaps them for a
 * rail of avatars with the PIN entry. The gate hook holds the roster, the choice and the entry;
 * this component turns them into props and keeps just the open state of its two overlays. A roster
 * problem takes the place of both views. Creating a member of staff reloads the roster through the
 * same gate.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { SheetSkeleton } from '../../kit/load/SheetSkeleton';
import { Press } from '../../kit/Press';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { MutedText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { BusinessSignOutSheet } from './BusinessSignOutSheet';
import { CreateStaffOverlay } from './CreateStaffOverlay';
import { pinColumnMetrics } from './gateLayout';
import { gateSlots } from './gateSlots';
import type { LoginProps } from './Login';
import { PhoneGateFrame } from './PhoneGateFrame';
import { PinColumn, PinColumns } from './PinColumn';
import { PinColumnFoot } from './PinColumnFoot';
import { isLowGate, pinKeyHeight, sidewaysPinKeyHeight } from './pinKeyHeight';
import { RosterMessage } from './RosterMessage';
import { StaffAvatarRail } from './StaffAvatarRail';
import { StaffTile } from './StaffTile';
import { usePinGate } from './usePinGate';

/** The phone's gate: everyone's face, and once one is chosen the keys under the thumb. */
export function PinScreen({ onSignOut, ...ways }: LoginProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { height } = useWindowDimensions();
  // The link at the foot merely opens the sheet, and onSignOut runs when that is confirmed.
  // RosterMessage gets onSignOut itself and calls it without this question.
  const [asksSignOut, setAsksSignOut] = useState(false);
  const [createsStaff, setCreatesStaff] = useState(false);
  // Called once and handed on whole to the foot, so that the tiles, the rail, the keys and the
  // foot all work on the same choice.
  const gate = usePinGate();
  const { selected, entry, needsFirstPin, handBack } = gate;
  const isSideways = useIsSideways();
  // Stays empty until somebody is chosen. Sideways it goes into the left column above the label;
  // upright it stands at the top, apart from the keys.
  const rail = selected && (
    <StaffAvatarRail staff={gate.staff} selectedId={selected.id} onSelect={gate.choose} />
  );
  // One object serves both layouts. The low metrics apply upright only, because sideways the keys
  // stand beside the rest and have a height calculation of their own. Someone who needs a first
  // PIN sees the keys disabled and 'gate.noPinYet' instead of their name, and the foot offers the
  // way on.
  const pin = selected && {
    metrics: pinColumnMetrics(true, !isSideways && isLowGate(height)),
    keyHeight: isSideways ? sidewaysPinKeyHeight(height) : pinKeyHeight(height),
    label: needsFirstPin ? t('gate.noPinYet') : selected.name,
    disabled: entry.busy || needsFirstPin,
    pin: entry.pin,
    wrong: entry.refusal?.wrong,
    message: entry.refusal?.message,
    shakeStyle: entry.shakeStyle,
    onDigit: entry.onDigit,
    onBackspace: entry.onBackspace,
    onClear: entry.onClear,
    footer: <PinColumnFoot gate={gate} {...ways} />,
  };

  // Guests who hold the phone could lock the business out of it.
  const leave = handBack === null && (
    <Press onPress={() => setAsksSignOut(true)} style={styles.out}>
      <I.Logout size={16} color={theme.textMuted} />
      <MutedText style={styles.small}>{t('gate.signOut')}</MutedText>
    </Press>
  );
  // The problem is tested first, so it hides the keys even while somebody is still selected. A
  // hand-back's title and summary go before the gate's own texts. Tiles are wide for up to three
  // people; the fourth makes them all narrow.
  return (
    <PhoneGateFrame
      title={handBack?.title ?? t(selected ? 'gate.enterPin' : 'gate.who')}
      lead={handBack?.summary ?? (gate.isShortened ? t('gate.onlyKnownHere') : undefined)}
    >
      {gate.problem ? (
        <RosterMessage
          problem={gate.problem}
          handBack={gate.handBack}
          onRetry={gate.reload}
          onCreate={() => setCreatesStaff(true)}
          onSignOut={onSignOut}
        />
      ) : pin ? (
        isSideways ? (
          <PinColumns {...pin}>{rail}</PinColumns>
        ) : (
          <>
            {rail}
            <View style={styles.below}>
              <PinColumn {...pin} />
            </View>
          </>
        )
      ) : (
        <View role="radiogroup" style={styles.tiles}>
          {gate.loading && <SheetSkeleton />}
          {gate.staff.map((staff) => (
            <StaffTile
              key={staff.id}
              staff={staff}
              wide={gate.staff.length < 4}
              onPress={() => gate.choose(staff.id)}
            />
          ))}
        </View>
      )}
      <View style={[styles.foot, !selected && styles.below]}>
        {gateSlots.phoneExits.map((Exit, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
          <Exit key={place} />
        ))}
        {leave}
      </View>
      <BusinessSignOutSheet open={asksSignOut} onClose={() => setAsksSignOut(false)} onConfirm={onSignOut} />
      <CreateStaffOverlay
        open={createsStaff}
        onClose={() => setCreatesStaff(false)}
        onCreated={gate.reload}
      />
    </PhoneGateFrame>
  );
}

/**
 * The auto margin in below takes up the free height of the page. With the keys on screen upright
 * it pushes them down and the foot follows directly; without a choice the foot carries it instead.
 * If both had it, the free height would be split between them and the keys would stand higher.
 */
const styles = StyleSheet.create({
  below: { marginTop: 'auto' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 20 },
  foot: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 16, paddingTop: 8 },
  out: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  small: { fontSize: 13 },
});
