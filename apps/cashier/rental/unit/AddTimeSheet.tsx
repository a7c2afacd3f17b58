/*
 * Offers fixed lengths of extra time in a grid; one tap passes the minutes to `onAdd`, and closing
 * the sheet after that is left to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ModalSheet } from '../../kit/modal/ModalSheet';

/**
 * Whole hours are labelled in hours, the rest in minutes: 120 becomes 2 hours, 90 stays 90
 * minutes. Each value is also a React key, so none may appear twice.
 */
const MINUTES = [15, 30, 45, 60, 90, 120, 180, 240];

/** How much longer the guests play. One tap, since they stand there and wait. */
export function AddTimeSheet(props: { code: string; onAdd: (minutes: number) => void; onClose: () => void }) {
  const t = useT();
  return (
    <ModalSheet
      open
      title={t('rental.unit.addTimeTpl', { code: props.code })}
      width={440}
      onClose={props.onClose}
    >
      <View style={styles.grid}>
        {MINUTES.map((minutes) => (
          <View key={minutes} style={styles.cell}>
            <GhostButton onPress={() => props.onAdd(minutes)}>
              {minutes % 60 === 0
                ? t('rental.hoursTpl', { n: minutes / 60 })
                : t('rental.minutesTpl', { n: minutes })}
            </GhostButton>
          </View>
        ))}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  cell: { width: '50%', padding: 4 },
});
