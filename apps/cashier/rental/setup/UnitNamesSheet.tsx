/*
 * Shows the unit names of one kind for renaming, together with the area, a single value for the
 * whole draft. Everything displayed comes from the draft in the props, and each change goes back
 * through editSetup, which works on a copy and schedules the save. That is why the done button has
 * nothing to save and just closes. A unit name stays in its own field until the entry ends, while
 * the area reaches the draft with each keystroke.
 */
import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { renameUnit } from '@meradin/domain/rental/setup/unitNames';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText } from '../../kit/text/Text';
import { editSetup } from './setupStore';
import { kindName } from './setupTexts';

/** What each unit of a kind is called, and where they all stand. */
export function UnitNamesSheet(props: { kind: string; draft: RentalSetupDraft; onClose: () => void }) {
  const t = useT();
  const { kind, draft } = props;
  // A kelas without unit names would leave a heading with no fields under it, so it is dropped.
  const kelas = draft.kelas.filter((each) => each.kind === kind && each.unitNames.length > 0);
  return (
    <ButtonSheet
      width={640}
      title={t('rental.setup.names.title', { kind: kindName(draft, kind, t) })}
      subtitle={t('rental.setup.what.namesSub')}
      onClose={props.onClose}
      label={t('common.done')}
      onPress={props.onClose}
    >
      <View style={styles.body}>
        {kelas.map(({ key, name, unitNames }) => (
          <View key={key} style={styles.group}>
            <SubText style={styles.label}>{name}</SubText>
            <View style={styles.names}>
              {unitNames.map((unit, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a unit is known by its place until it has a table.
                <View key={`${key}:${index}`} style={styles.name}>
                  <UnitName
                    name={unit}
                    onRename={(text) => editSetup((next) => renameUnit(next, key, index, text))}
                  />
                </View>
              ))}
            </View>
          </View>
        ))}
        <View style={styles.group}>
          <SubText style={styles.label}>{t('rental.setup.names.area')}</SubText>
          <TextField
            value={draft.area}
            maxLength={60}
            placeholder={t('rental.setup.names.areaNone')}
            accessibilityLabel={t('rental.setup.names.area')}
            onChangeText={(area) =>
              editSetup((next) => {
                // Assigning in place is fine here because editSetup passes a copy. While a commit
                // runs or is unanswered, editSetup returns early and this never runs.
                next.area = area;
              })
            }
          />
        </View>
      </View>
    </ButtonSheet>
  );
}

/** Emptied, it is again what it was. */
function UnitName({ name, onRename }: { name: string; onRename: (name: string) => void }) {
  const t = useT();
  // Null means nothing is being typed, and the field shows the name from the draft. An empty
  // string is a real entry, so the field can be cleared without the old name jumping back in.
  const [typed, setTyped] = useState<string | null>(null);
  // The check is against null, so an emptied field still hands '' to renameUnit, while a field
  // left untouched changes nothing. Going back to null afterwards shows whatever name the draft
  // then holds, even if it differs from the typed one.
  const keep = () => {
    if (typed !== null) onRename(typed);
    setTyped(null);
  };
  return (
    <TextField
      value={typed ?? name}
      maxLength={32}
      accessibilityLabel={t('rental.setup.units.rename', { name })}
      onChangeText={setTyped}
      onSubmitEditing={keep}
      onDone={keep}
    />
  );
}

const styles = StyleSheet.create({
  body: { gap: 20 },
  group: { gap: 8 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  names: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  name: { flexGrow: 1, flexBasis: 150, maxWidth: 220 },
});
