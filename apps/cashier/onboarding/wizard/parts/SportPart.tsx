/*
 * Shows the court sports as chips and marks the one passed in; the caller keeps the choice. A tap
 * on the marked chip sends an empty string, which takes the choice back, so onSport has to accept
 * '' besides the listed sports.
 */
import { RENTAL_COURT_SPORTS } from '@meradin/domain/rental/setup/courtSports';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { SelectChip } from '../../../kit/controls/SelectChip';

/** What is played on the courts. The prices of an hour begin with it. */
export function SportPart({ sport, onSport }: { sport?: string; onSport: (sport: string) => void }) {
  const t = useT();
  return (
    <View style={styles.sports}>
      {RENTAL_COURT_SPORTS.map((each) => (
        <SelectChip
          key={each}
          label={t(`rental.setup.sport.${each}`)}
          selected={each === sport}
          onPress={() => onSport(each === sport ? '' : each)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ sports: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
