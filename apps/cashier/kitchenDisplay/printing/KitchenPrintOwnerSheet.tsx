/*
 * Asks whether this tablet prints the kitchen's tickets and stores the answer. A no ends there; a
 * yes first settles the stations to print for and then calls `onYes`, so whatever that starts
 * already finds both choices in place.
 */
import { cleanStation } from '@meradin/domain/kitchen/station';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Text } from '../../kit/text/Text';
import { printOwnerPref, printStationsPref, stationPref } from '../preferences';

/** Once for each tablet: of several, only those with a printer may take the kitchen's tickets. */
export function KitchenPrintOwnerSheet({ onYes }: { onYes: () => void }) {
  const t = useT();
  const answer = (prints: boolean) => {
    printOwnerPref.set(prints ? '1' : '0');
    if (!prints) return;
    // Who shows the bar's orders stands at the bar.
    const station = stationPref.get();
    // An empty station means all are shown, so printing stays at all, too. An earlier choice is
    // left alone, since toggling would add this station to it or take it out.
    if (station && !printStationsPref.get()) printStationsPref.toggle(cleanStation(station), [station]);
    onYes();
  };
  return (
    <ButtonSheet
      title={t('kitchenMode.print.question')}
      icon={I.Print}
      width={520}
      beside={<GhostButton onPress={() => answer(false)}>{t('kitchenMode.print.no')}</GhostButton>}
      label={t('kitchenMode.print.yes')}
      onPress={() => answer(true)}
    >
      <Text style={styles.words}>{t('kitchenMode.print.questionBody')}</Text>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({ words: { fontSize: 15, lineHeight: 22 } });
