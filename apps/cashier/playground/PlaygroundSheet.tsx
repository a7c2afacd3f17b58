/*
 * Shows one of four diagnostic parts at a time inside a sheet, with a row of choices to change
 * between them. Only the chosen part is mounted, so what another one held is gone after a change,
 * and whatever it does on unmounting is done then.
 */
import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Segmented } from '../kit/settings/Segmented';
import { OutboxCards } from './outbox/OutboxCards';
import { ReportTest } from './ReportTest';
import { SampleList } from './screens/SampleList';
import { SlipSamples } from './slips/SlipSamples';

/**
 * The order of the keys is the order of the choices. With satisfies the keys stay literal, so
 * PartId knows each of them and a new part needs nothing but its entry here.
 */
const PARTS = {
  slips: { label: 'Struk', Part: SlipSamples },
  screens: { label: 'Layar', Part: SampleList },
  outbox: { label: 'Antrean', Part: OutboxCards },
  reports: { label: 'Laporan', Part: ReportTest },
} satisfies Record<string, { label: string; Part: ComponentType }>;
type PartId = keyof typeof PARTS;

/** For whoever helps a shop by telephone, with words that both can read to each other. */
export function PlaygroundSheet({ onClose }: { onClose: () => void }) {
  const [shown, setShown] = useState<PartId>('slips');
  const { Part } = PARTS[shown];
  return (
    <ModalSheet title="Ruang uji" icon={I.Wrench} width={640} onClose={onClose}>
      <View style={styles.parts}>
        <Segmented
          full
          options={(Object.keys(PARTS) as PartId[]).map((id) => ({ id, label: PARTS[id].label }))}
          value={shown}
          onChange={setShown}
        />
        <Part />
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ parts: { gap: 16, paddingTop: 12, paddingBottom: 16 } });
