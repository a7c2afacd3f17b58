import { stationKey } from '@meradin/domain/kitchen/station';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { SelectChip } from '../../kit/controls/SelectChip';
import { clockAt } from '../../kit/format/clock';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { PrinterPanel } from '../../printer/panel/PrinterPanel';
import { printOwnerPref, printStationsPref } from '../preferences';
import { printStatus } from '../printing/printLoop';

/** Whether this display is the kitchen's printer, of which stations, and with which printers. */
export function PrintSheet({ stations, onClose }: { stations: readonly string[]; onClose: () => void }) {
  const t = useT();
  const { textMuted } = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const isOwner = printOwnerPref.use() === '1';
  const chosen = printStationsPref.use();
  const { lastPrinted } = useStore(printStatus);
  const named = new Map(
    [...stations, ...(chosen ?? [])].filter(Boolean).map((name) => [stationKey(name), name]),
  );
  return (
    <ModalSheet open title={t('kitchenMode.print.menu')} width={640} onClose={onClose}>
      <ToggleRow
        label={t('kitchenMode.print.toggle')}
        desc={t('kitchenMode.print.toggleDesc')}
        value={isOwner}
        onChange={(on) => printOwnerPref.set(on ? '1' : '0')}
      />
      {lastPrinted && (
        <Text style={[styles.last, { color: textMuted }]}>
          {t('kitchenMode.print.lastTpl', {
            number: lastPrinted.orderNumber,
            time: clockAt(new Date(lastPrinted.at), locale),
          })}
        </Text>
      )}
      {isOwner && named.size > 0 && (
        <View style={styles.choice}>
          <Text style={styles.label}>{t('kitchenMode.print.stations')}</Text>
          <View style={styles.chips}>
            <SelectChip
              label={t('kitchenMode.print.allStations')}
              selected={chosen === null}
              onPress={() => printStationsPref.toggle(null)}
            />
            {[...named.values(), ''].map((station) => (
              <SelectChip
                key={station}
                label={station || t('kitchenMode.print.main')}
                selected={chosen?.some((each) => stationKey(each) === stationKey(station)) ?? false}
                onPress={() => printStationsPref.toggle(station)}
              />
            ))}
          </View>
        </View>
      )}
      {isOwner && <PrinterPanel isDisplay />}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  last: { fontSize: 14, lineHeight: 20, paddingBottom: 8 },
  choice: { gap: 8, paddingVertical: 12 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
