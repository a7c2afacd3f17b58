import { cleanStation } from '@meradin/domain/kitchen/station';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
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
    if (station && !printStationsPref.get()) printStationsPref.toggle(cleanStation(station), [station]);
    onYes();
  };
  return (
    <ModalSheet
      open
      title={t('kitchenMode.print.question')}
      icon={I.Print}
      width={520}
      footer={
        <>
          <GhostButton onPress={() => answer(false)}>{t('kitchenMode.print.no')}</GhostButton>
          <PrimaryCta label={t('kitchenMode.print.yes')} onPress={() => answer(true)} style={styles.grow} />
        </>
      }
    >
      <Text style={styles.words}>{t('kitchenMode.print.questionBody')}</Text>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ grow: { flex: 1 }, words: { fontSize: 15, lineHeight: 22 } });
