/*
 * Sets up printing at this display: whether it prints, for which stations, and on which printers.
 * There is no save step and no draft: each control writes its preference at once, and the `use()`
 * hooks bring the new value back into the sheet. Everything below the toggle appears only while
 * this display is the one that prints.
 */
import { stationKey } from '@meradin/domain/kitchen/station';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { MutedText, Text } from '../../kit/text/Text';
import { PrinterPanel } from '../../printer/panel/PrinterPanel';
import { printOwnerPref, printStationsPref } from '../preferences';
import { useLastPrintedLine } from '../printing/useLastPrintedLine';

/** Whether this display is the kitchen's printer, of which stations, and with which printers. */
export function PrintSheet({
  stations,
  isElsewhere,
  onClose,
}: {
  /**
   * May be empty. The station choice then still shows if an earlier choice is stored, so that it
   * can be changed back.
   */
  stations: readonly string[];
  /** Another display prints all of them, too. */
  isElsewhere: boolean;
  onClose: () => void;
}) {
  const t = useT();
  // Stored as text: anything but '1', a preference never set included, counts as off.
  const isOwner = printOwnerPref.use() === '1';
  // Null means all stations, a list means just those in it. The empty string stands for the main
  // station, which is why it is added as the last chip: ['Bar'] gives the chips for all, Bar and
  // main. Names are compared by stationKey, not letter by letter. The note about another display
  // shows only while all stations are chosen here.
  const chosen = printStationsPref.use();
  const lastPrinted = useLastPrintedLine();
  return (
    <ModalSheet title={t('kitchenMode.print.menu')} width={640} onClose={onClose}>
      <ToggleRow
        label={t('kitchenMode.print.toggle')}
        desc={t('kitchenMode.print.toggleDesc')}
        value={isOwner}
        onChange={(on) => printOwnerPref.set(on ? '1' : '0')}
      />
      {isOwner && <MutedText style={styles.last}>{lastPrinted}</MutedText>}
      {isOwner && (stations.length > 0 || chosen) && (
        <View style={styles.choice}>
          <Text style={styles.label}>{t('kitchenMode.print.stations')}</Text>
          {isElsewhere && chosen === null && <Note tone="gold">{t('kitchenMode.print.elsewhere')}</Note>}
          <View style={styles.chips}>
            <SelectChip
              label={t('kitchenMode.print.allStations')}
              selected={chosen === null}
              onPress={() => printStationsPref.toggle(null, stations)}
            />
            {[...stations, ''].map((station) => (
              <SelectChip
                key={station}
                label={station || t('kitchenMode.station.main')}
                selected={chosen?.some((each) => stationKey(each) === stationKey(station)) ?? false}
                onPress={() => printStationsPref.toggle(station, stations)}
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
  last: { fontSize: 14, lineHeight: 20, paddingVertical: 10 },
  choice: { gap: 8, paddingVertical: 12 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
