/*
 * Builds the page around the tablet's gates: the bar with its buttons, a card for the children,
 * and a foot with the version and the sign-out. The caller works out the layout with useGateLayout
 * and passes it in, so the card and its contents follow the same measurements. When the card is
 * stacked, a newly chosen person makes the page scroll down to the keys. While a hand-back is
 * pending, the ways to change outlet or sign out are hidden.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { LangSwitcher } from '../../kit/LanguageSwitcher';
import { Press } from '../../kit/Press';
import { MutedText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { APP_VERSION } from '../../shell/update/appVersion';
import { SwitchOutletChip } from '../workplace/SwitchOutletChip';
import { GateBar } from './GateBar';
import { rosterLayout } from './gateLayout';
import { gateSlots } from './gateSlots';

export type GateLayout = ReturnType<typeof rosterLayout>;

/**
 * Window size and safe area come from hooks, so the layout is worked out anew when the device
 * turns. A gate without a list of people leaves the number out.
 */
export function useGateLayout(people?: number): GateLayout {
  return rosterLayout(useWindowDimensions(), useSafeAreaInsets(), people);
}

/** The tablet's gates: a bar, one white card, and the account's way out at the foot. */
export function GateFrame(props: {
  layout: GateLayout;
  /** Whose PIN comes next: where it is asked for below the names, its keys come into sight. */
  chosenId?: string | undefined;
  onSignOut: () => void;
  children: ReactNode;
}) {
  const { layout, chosenId } = props;
  const page = useRef<ScrollView>(null);
  // Runs when the choice or the stacking changes, so pressing the same person again doesn't
  // scroll. Side by side the keys are already next to the names, and the page stays where it is.
  useEffect(() => {
    if (layout.stacked && chosenId !== undefined) page.current?.scrollToEnd();
  }, [layout.stacked, chosenId]);
  const theme = useThemeOnly();
  const t = useT();
  // These go around the page as padding, so the background still reaches the edges of the screen.
  const insets = useSafeAreaInsets();
  // Guests who hold the device could lock the business out of it.
  const isWithStaff = gateSlots.useHandBack() === null;
  return (
    <ScrollView
      ref={page}
      style={{ backgroundColor: theme.frameBg }}
      contentContainerStyle={[
        styles.page,
        { paddingTop: insets.top, paddingBottom: insets.bottom, paddingHorizontal: layout.padH },
      ]}
      keyboardShouldPersistTaps="handled"
    >
      <GateBar height={layout.topBarHeight}>
        {gateSlots.exits.map((Exit, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
          <Exit key={place} />
        ))}
        {isWithStaff && <SwitchOutletChip iconOnly={layout.cardWidth < CHIP_TEXTS_FROM} />}
        <LangSwitcher compact onTray />
      </GateBar>
      <View
        style={[
          styles.card,
          {
            width: layout.cardWidth,
            marginTop: layout.padTop,
            marginBottom: layout.padBottom,
            backgroundColor: theme.surface,
            boxShadow: theme.dark ? undefined : CARD_SHADOW,
          },
          layout.cardHeight === null ? null : { height: layout.cardHeight },
          layout.stacked && styles.stacked,
        ]}
      >
        {props.children}
      </View>
      <View style={styles.foot}>
        <MutedText style={styles.small}>Meradin v{APP_VERSION}</MutedText>
        {isWithStaff && (
          <Press onPress={props.onSignOut} style={styles.out}>
            <I.Logout size={16} color={theme.textMuted} />
            <MutedText style={styles.small}>{t('gate.signOut')}</MutedText>
          </Press>
        )}
      </View>
    </ScrollView>
  );
}

/**
 * Measured on the card, not on the window: at 799 the outlet chip shows its icon alone, at 800 its
 * words too.
 */
const CHIP_TEXTS_FROM = 800;
const CARD_SHADOW = '0 1px 2px rgba(15,23,42,0.05), 0 12px 40px rgba(15,23,42,0.07)';

/**
 * The page grows to at least the height of the screen, and the foot's automatic margin pushes it
 * to the bottom when the card is short.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center' },
  card: { flexDirection: 'row', borderRadius: 24 },
  stacked: { flexDirection: 'column' },
  foot: {
    alignSelf: 'stretch',
    height: 44,
    marginTop: 'auto',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  out: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  small: { fontSize: 12.5 },
});
