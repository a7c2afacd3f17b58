/*
 * Runs the kitchen screen for as long as the device is paired, and keeps the display awake
 * meanwhile. The pairing selects a board, which is watched while it is mounted and whose state
 * says whether the pairing still holds. Both ways out go through the same steps and differ only in
 * the phase that follows.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Text } from '../kit/text/Text';
import { useKeepAwake } from '../platform/keepAwake';
import { SimulatedPaperSheet } from '../printer/SimulatedPaperSheet';
import { enterPhase } from '../shell/boot/rootState';
import { KitchenScreen } from './KitchenScreen';
import { kitchenBoardOf, useBoardState } from './kitchenBoard';
import { exitKitchenMode, type KitchenPairing, useKitchenPairing } from './kitchenPairing';
import { stopPrinting } from './printing/printLoop';

export function KitchenDisplay() {
  useKeepAwake();
  const pairing = useKitchenPairing();
  // Without a pairing nothing is drawn. The inner component can therefore count on one, and its
  // hooks never run without it.
  return pairing && <Display pairing={pairing} />;
}

function Display({ pairing }: { pairing: KitchenPairing }) {
  const t = useT();
  const [leaving, setLeaving] = useState(false);
  const board = kitchenBoardOf(pairing);
  const { unpaired } = useBoardState(board);
  // What watch returns is the cleanup, so watching ends on unmount or when another board takes its
  // place.
  useEffect(() => board.watch(), [board]);

  // Printing stops before the pairing is given up, and the phase changes only once exitKitchenMode
  // has finished.
  const leave = async (to: 'out' | 'kitchenPair') => {
    stopPrinting();
    await exitKitchenMode();
    enterPhase(to);
  };
  // The sheet for a lost pairing replaces the question about leaving. It gets no onClose, as
  // pairing anew is the only way on.
  return (
    <View style={styles.screen}>
      <KitchenScreen board={board} onExit={() => setLeaving(true)} />
      <SimulatedPaperSheet />
      {leaving && !unpaired && (
        <ButtonSheet
          title={t('kitchenMode.leaveTitle')}
          width={440}
          onClose={() => setLeaving(false)}
          label={t('kitchenMode.leave')}
          onPress={() => void leave('out')}
        >
          <Text style={styles.words}>{t('kitchenMode.leaveBody')}</Text>
        </ButtonSheet>
      )}
      {unpaired && (
        <ButtonSheet
          title={t('kitchenMode.unpaired.title')}
          width={520}
          label={t('kitchenMode.unpaired.action')}
          onPress={() => void leave('kitchenPair')}
        >
          <Text style={styles.words}>{t('kitchenMode.unpaired.body')}</Text>
        </ButtonSheet>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  words: { fontSize: 15, lineHeight: 22 },
});
