/*
 * Frames the rental wizard as a page of the setup, with a bar above it for putting it off or going
 * straight to selling. It saves nothing itself and hands each way out to the setup wizard, which
 * moves on or closes.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { RentalSetupWizard } from '../../rental/setup/RentalSetupWizard';
import { TextLink } from '../../session/signin/TextLink';

/** What a hall rents out, where others are asked for their menu. */
export function SetupRental(props: {
  outlet: Outlet;
  config: RentalConfig;
  /**
   * Undefined when there is no page to go back to; leaving the rental wizard by its exit then does
   * nothing.
   */
  onBack: (() => void) | undefined;
  onLater: () => void;
  onSellNow: () => void;
  /**
   * Goes to the next page without sending owed answers, unlike onLater, which sends them first.
   */
  onDone: () => void;
}) {
  const t = useT();
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.rental, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
      <View style={styles.bar}>
        <GhostButton onPress={props.onLater}>{t('taxQuestion.later')}</GhostButton>
        <TextLink label={t('setup.sellNow')} onPress={props.onSellNow} />
      </View>
      <NarrowSettingsProvider when={useIsPhone()}>
        <RentalSetupWizard
          outlet={props.outlet}
          config={props.config}
          onExit={() => props.onBack?.()}
          onDone={props.onDone}
        />
      </NarrowSettingsProvider>
    </View>
  );
}

const styles = StyleSheet.create({
  rental: { flex: 1 },
  bar: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
  },
});
