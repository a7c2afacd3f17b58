/*
 * Draws the fields of a table draft for the sheets that make or change one. It keeps no state:
 * each input builds a new draft and hands it up, and the result comes back through `draft`. The
 * area is either the `key` of a known one or a `typed` name, never both, so choosing a chip
 * empties the text field and typing unselects the chip.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { Field, FieldGrid } from '../../kit/settings/Field';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { OTHER_AREA } from '../areas/areaKeys';
import { useBoardAreas } from '../areas/useBoardAreas';
import { SeatsPicker } from './SeatsPicker';
import type { TableDraft } from './tableDraft';

/**
 * What the last save came to. `text` is shown as it is, so it has to be translated already.
 */
export interface SaveOutcome {
  text: string;
  isFailure: boolean;
}

/** What people know of a table: what it is called, for how many it is, and where it stands. */
export function TableFields(props: {
  draft: TableDraft;
  /**
   * Gets the whole draft, not just the field that changed.
   */
  onChange: (draft: TableDraft) => void;
  /**
   * Called from the code field only; the area field does not submit.
   */
  onSubmit: () => void;
  /** Of the outlet, whose areas are offered. */
  tables: readonly FloorTable[];
  /**
   * Null shows no line at all.
   */
  outcome: SaveOutcome | null;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { draft, outcome } = props;
  const { area } = draft;
  // The `OTHER_AREA` entry is left out, so it cannot be chosen as an area.
  const areas = useBoardAreas(props.tables).filter(({ key }) => key !== OTHER_AREA);
  // Merges into the draft of this render. Two calls in one handler would lose the first, so fields
  // that change together belong in one `part`.
  const change = (part: Partial<TableDraft>) => props.onChange({ ...draft, ...part });
  return (
    <FieldGrid>
      <Field label={t('quickTable.code')} flex>
        <TextField
          size="lg"
          value={draft.code}
          onChangeText={(code) => change({ code })}
          onSubmitEditing={props.onSubmit}
          submitBehavior="submit"
          maxLength={40}
          autoCapitalize="characters"
          accessibilityLabel={t('quickTable.code')}
        />
      </Field>
      <Field label={t('quickTable.seats')} flex>
        <SeatsPicker value={draft.seats} onChange={(seats) => change({ seats })} />
      </Field>
      <Field label={t('quickTable.area')} flex>
        {areas.length > 0 && (
          <View style={styles.areas}>
            {areas.map(({ key, label }) => {
              // A second tap on the chosen chip goes back to `{ typed: '' }`, which is how an area
              // is taken off again. The `in` check comes first because a typed area has no `key`.
              const isChosen = 'key' in area && area.key === key;
              return (
                <SelectChip
                  key={key}
                  label={label}
                  selected={isChosen}
                  onPress={() => change({ area: isChosen ? { typed: '' } : { key } })}
                />
              );
            })}
          </View>
        )}
        <TextField
          value={'typed' in area ? area.typed : ''}
          onChangeText={(typed) => change({ area: { typed } })}
          maxLength={60}
          autoCapitalize="words"
          placeholder={t('quickTable.newArea')}
          accessibilityLabel={t('quickTable.area')}
        />
      </Field>
      {outcome && (
        <Text
          role={outcome.isFailure ? 'alert' : 'status'}
          style={[styles.outcome, { color: outcome.isFailure ? theme.tonesRose.fg : theme.tonesGreen.fg }]}
        >
          {outcome.text}
        </Text>
      )}
    </FieldGrid>
  );
}

const styles = StyleSheet.create({
  areas: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  outcome: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
