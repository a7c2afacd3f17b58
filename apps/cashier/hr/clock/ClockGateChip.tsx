/*
 * Puts a clock chip on the gate bar, and behind it a modal page with the ClockPanel. One `open`
 * flag links the two: the chip sets it, and the back chip or the modal's own close request clears
 * it. The window's width decides whether the panel fills the page or stands in it as a rounded
 * card.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { AppModal } from '../../kit/modal/AppModal';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { GateBar, GateChip } from '../../session/gate/GateBar';
import { gateSlots } from '../../session/gate/gateSlots';
import { ClockPanel } from './ClockPanel';

const WORDS_FROM = 1000;
const CARD_FROM = 900;

/** People come before anybody has signed in. */
export function ClockGateChip() {
  const t = useT();
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const outlet = useTillOutlet();
  const isWithStaff = gateSlots.useHandBack() === null;
  const [open, setOpen] = useState(false);
  // Every hook stands above this return, since React needs the same hooks in the same order on
  // each render. An outlet that isn't there yet, or one without a modules list, hides the chip
  // too.
  if (!isWithStaff || !outlet?.modules?.includes('absensi')) return null;
  const close = () => setOpen(false);
  const isCard = width >= CARD_FROM;
  // The chip goes without its word only from 600 up to 999: at 800 it is an icon, while at 599 and
  // at 1000 the label is back.
  return (
    <>
      <GateChip
        icon={I.Clock}
        label={t('hr.clock.title')}
        iconOnly={width < WORDS_FROM && width >= 600}
        onPress={() => setOpen(true)}
      />
      <AppModal visible={open} onRequestClose={close} label={t('hr.clock.title')}>
        <View
          style={[
            styles.page,
            isCard && styles.roomy,
            { backgroundColor: theme.frameBg, paddingTop: insets.top + 8, paddingBottom: insets.bottom },
          ]}
        >
          <View style={!isCard && styles.bar}>
            <GateBar height={60}>
              <GateChip icon={I.ArrowL} label={t('common.back')} onPress={close} />
            </GateBar>
          </View>
          <View style={[styles.card, isCard && [styles.round, { boxShadow: theme.liftShadow }]]}>
            <ClockPanel />
          </View>
        </View>
      </AppModal>
    </>
  );
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, gap: 8 },
  roomy: { paddingHorizontal: 32 },
  bar: { paddingHorizontal: 16 },
  card: { flex: 1, minHeight: 0, overflow: 'hidden' },
  round: { marginBottom: 32, borderRadius: 24 },
});
