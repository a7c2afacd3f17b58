/*
 * Draws a row of chips for the area that waiting guests would like, out of the areas that the
 * board finds in the given tables. The choice stays with the caller: a tap reports a label, and
 * the chip whose label equals the value is lit.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { useBoardAreas } from '../../tables/areas/useBoardAreas';

/** Where guests who wait would like to sit; nothing to ask where it is all one room. */
export function AreaPart(props: {
  tables: readonly FloorTable[];
  value: string;
  onChange: (area: string) => void;
}) {
  const t = useT();
  const areas = useBoardAreas(props.tables).filter(({ label }) => label !== '');
  // Unnamed areas are dropped before the count, so one named area beside an unnamed one is still
  // nothing to ask.
  if (areas.length < 2) return null;
  return (
    <FormPart label={t('reservasi.form.area')}>
      <View style={styles.chips}>
        {['', ...areas.map(({ label }) => label)].map((label) => (
          <SelectChip
            key={label}
            label={label || t('reservasi.form.anyArea')}
            selected={props.value === label}
            onPress={() => props.onChange(label)}
          />
        ))}
      </View>
    </FormPart>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
