/*
 * Gathers the display's settings and its rarer actions in one sheet. Sound or vibration, theme,
 * density and language are changed right here, while the actions are handed to callbacks of the
 * caller. Buttons that have nothing to do at the moment are left out: a missing callback, a count
 * of zero or no update waiting hides them.
 */
import { Platform, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { LangSwitcher } from '../../kit/LanguageSwitcher';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { Text } from '../../kit/text/Text';
import { setScheme, useThemeOnly } from '../../kit/theme/useTheme';
import { useUpdateChipPress, useUpdateReady } from '../../shell/update/applyUpdate';
import { APP_VERSION } from '../../shell/update/appVersion';
import { cuesPref, type Density, densityPref } from '../preferences';

/** All that isn't needed while cooking. */
export function KitchenMenu(props: {
  /**
   * An empty name falls back to the general title.
   */
  outletName: string;
  /** On a phone these have no place in the head. */
  shortcuts: { allDay: () => void; served: () => void } | null;
  /**
   * How many rounds the cleanup would offer; at 0 its button is gone, otherwise the number is in
   * its label.
   */
  forgotten: number;
  /**
   * Shown without its sign, and not at all when 0.
   */
  minutesOff: number;
  /**
   * The menu doesn't close itself after this or the other actions: whoever opens the next sheet
   * also has to put this one away.
   */
  onCleanup: () => void;
  /** Where the kitchen's own device prints the tickets. */
  onPrint: (() => void) | undefined;
  /**
   * Called straight from the button; no question is asked here first.
   */
  onExit: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const density = densityPref.use();
  // Both update hooks run on every render, whether the button shows or not, because their order
  // must not change.
  const isUpdateHere = useUpdateReady();
  const update = useUpdateChipPress();
  // A plain function, called while rendering. As a component declared in here it would be a new
  // type on each render, and React would mount the tabs afresh every time.
  const choice = (label: string, tabs: React.ReactNode) => (
    <View style={styles.choice}>
      <Text style={styles.label}>{label}</Text>
      {tabs}
    </View>
  );
  // The cues are stored as '1' or '0', and anything but '1' shows as off. One preference serves
  // both platforms: only its label changes, sound on the web and vibration elsewhere. The theme
  // tabs read the dark flag but write a scheme name, so any dark scheme shows as "dark" and a tap
  // replaces it with 'solid-dark'. The ids of the theme and density tabs are also the ends of
  // translation keys, so a new one needs a text as well.
  return (
    <ModalSheet
      title={props.outletName || t('kitchenMode.title')}
      subtitle={`Meradin ${APP_VERSION}`}
      onClose={props.onClose}
    >
      {props.shortcuts && (
        <View style={styles.pair}>
          <GhostButton icon={I.Sigma} onPress={props.shortcuts.allDay} style={styles.grow}>
            {t('kitchenMode.allDay')}
          </GhostButton>
          <GhostButton icon={I.History} onPress={props.shortcuts.served} style={styles.grow}>
            {t('kitchenMode.served')}
          </GhostButton>
        </View>
      )}
      {props.minutesOff !== 0 && (
        <Text style={[styles.note, { color: theme.tonesGold.fg }]}>
          {t('kitchenMode.health.skew', { m: Math.abs(props.minutesOff) })}
        </Text>
      )}
      <ToggleRow
        label={t(Platform.OS === 'web' ? 'kitchenMode.menu.sound' : 'kitchenMode.menu.vibrate')}
        value={cuesPref.use() === '1'}
        onChange={(on) => cuesPref.set(on ? '1' : '0')}
      />
      {choice(
        t('kitchenMode.menu.theme'),
        <SegmentedTabs
          fullWidth
          value={theme.dark ? 'dark' : 'light'}
          onChange={(id) => setScheme(id === 'dark' ? 'solid-dark' : 'solid-light')}
          segments={(['light', 'dark'] as const).map((id) => ({
            id,
            label: t(`kitchenMode.menu.theme.${id}`),
          }))}
        />,
      )}
      {choice(
        t('kitchenMode.menu.density'),
        <SegmentedTabs<Density>
          fullWidth
          value={density}
          onChange={densityPref.set}
          segments={(['auto', 'normal', 'compact'] as const).map((id) => ({
            id,
            label: t(`kitchenMode.menu.density.${id}`),
          }))}
        />,
      )}
      {choice(t('kitchenMode.menu.language'), <LangSwitcher />)}
      <View style={styles.ends}>
        {isUpdateHere && (
          <GhostButton icon={I.Refresh} onPress={() => void update()}>
            {t('shell.update.chip')}
          </GhostButton>
        )}
        {props.onPrint && (
          <GhostButton icon={I.Print} onPress={props.onPrint}>
            {t('kitchenMode.print.menu')}
          </GhostButton>
        )}
        {props.forgotten > 0 && (
          <GhostButton icon={I.Check} onPress={props.onCleanup}>
            {t('kitchenMode.menu.cleanup', { n: props.forgotten })}
          </GhostButton>
        )}
        <GhostButton icon={I.Logout} onPress={props.onExit}>
          {t('kitchenMode.leave')}
        </GhostButton>
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', gap: 8, paddingBottom: 8 },
  grow: { flex: 1 },
  note: { fontSize: 14, lineHeight: 20, fontWeight: '600', paddingVertical: 6 },
  choice: { gap: 8, paddingVertical: 10 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  ends: { gap: 8, paddingTop: 14 },
});
