/*
 * Lists the people waiting for a place, numbered by their turn, in one or two columns. Each is
 * drawn by PlaceRow without a tick box, with the number in front and, if the caller allows it, a
 * button behind that lets them in.
 */
import type { KelasEnrolment } from '@meradin/wire/classes/classes';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { SubText } from '../kit/text/Text';
import { PlaceRow } from './PlaceRow';

/** Who would come if somebody else stayed away, the first one first. */
export function WaitingList(props: {
  /**
   * The number is the position in this list plus one, so the caller has to pass the places in the
   * order of their turn.
   */
  places: readonly KelasEnrolment[];
  columns: 1 | 2;
  onOpen: (place: KelasEnrolment) => void;
  /** Although the class is full. */
  onLetIn?: ((place: KelasEnrolment) => void) | undefined;
}) {
  const { places, columns, onLetIn } = props;
  const t = useT();
  return (
    <View>
      <SubText style={styles.label}>{t('kelas.waiting')}</SubText>
      <View style={styles.columns}>
        {places.map((place, at) => (
          <View key={place.id} style={columns === 2 ? styles.halfWide : styles.wide}>
            <PlaceRow
              place={place}
              lead={<SubText style={styles.turn}>{at + 1}</SubText>}
              onOpen={() => props.onOpen(place)}
            >
              {onLetIn && <GhostButton onPress={() => onLetIn(place)}>{t('kelas.letIn')}</GhostButton>}
            </PlaceRow>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * Two halves start at 40% each and grow to fill the line; a third would make 120% and wraps. A
 * last one left alone grows across the full width.
 */
const styles = StyleSheet.create({
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  columns: { flexDirection: 'row', columnGap: 24, flexWrap: 'wrap' },
  wide: { width: '100%' },
  halfWide: { flexGrow: 1, flexBasis: '40%', minWidth: 0 },
  turn: { width: 30, fontSize: 16, lineHeight: 22, fontWeight: '700' },
});
