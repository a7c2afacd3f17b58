import type { FloorTable } from '@meradin/wire/tables';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { cacheCreatedTable, createTable } from '../../api/tables';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Field, FieldGrid } from '../../kit/settings/Field';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { secureUuidV4 } from '../../platform/random';
import { boardAreaKey, OTHER_AREA } from '../areas/areaKeys';
import { useBoardAreas } from '../areas/useBoardAreas';
import { SeatsPicker } from './SeatsPicker';
import { suggestCode } from './suggestCode';

/** Adds tables one after the other: each leaves the sheet ready for the next. */
export function QuickTableCreateSheet(props: {
  outletId: string;
  tables: readonly FloorTable[];
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { outletId, tables } = props;
  const [code, setCode] = useState(() => suggestCode(tables));
  const [seats, setSeats] = useState(4);
  const areas = useBoardAreas(tables).filter(({ key }) => key !== OTHER_AREA);
  const [area, setArea] = useState<{ key: string } | { typed: string }>({ typed: '' });
  const [isSaving, setSaving] = useState(false);
  const [outcome, setOutcome] = useState<{ text: string; isFailure: boolean } | null>(null);
  /** Stays until the table is made: pressing again after a lost answer makes no second one. */
  const id = useRef(secureUuidV4());

  const submit = async () => {
    if (isSaving || !code.trim()) return;
    setSaving(true);
    setOutcome(null);
    try {
      // As it was typed for the other tables there.
      const place =
        'key' in area
          ? tables.find((table) => boardAreaKey(table.area) === area.key)?.area
          : area.typed.trim();
      const table = await createTable({
        id: id.current,
        outlet_id: outletId,
        code: code.trim(),
        seats,
        ...(place && { area: place }),
      });
      id.current = secureUuidV4();
      await cacheCreatedTable(outletId, table);
      setCode(suggestCode([...tables, table]));
      setOutcome({ text: t('quickTable.addedTpl', { code: table.code }), isFailure: false });
    } catch (error) {
      setOutcome({ text: translateApiError(error, t, 'quickTable.errors.failed'), isFailure: true });
    }
    setSaving(false);
  };
  return (
    <ModalSheet
      open
      title={t('tables.add')}
      width={480}
      avoidKeyboard
      onClose={props.onClose}
      footer={
        <PrimaryCta
          label={t('quickTable.submit')}
          disabled={isSaving || !code.trim()}
          onPress={() => void submit()}
          style={{ flex: 1 }}
        />
      }
    >
      <FieldGrid>
        <Field label={t('quickTable.code')} flex>
          <TextField
            size="lg"
            value={code}
            onChangeText={setCode}
            onSubmitEditing={() => void submit()}
            submitBehavior="submit"
            maxLength={40}
            autoCapitalize="characters"
            accessibilityLabel={t('quickTable.code')}
          />
        </Field>
        <Field label={t('quickTable.seats')} flex>
          <SeatsPicker value={seats} onChange={setSeats} />
        </Field>
        <Field label={t('quickTable.area')} flex>
          {areas.length > 0 && (
            <View style={styles.areas}>
              {areas.map(({ key, label }) => {
                const isChosen = 'key' in area && area.key === key;
                return (
                  <SelectChip
                    key={key}
                    label={label}
                    selected={isChosen}
                    onPress={() => setArea(isChosen ? { typed: '' } : { key })}
                  />
                );
              })}
            </View>
          )}
          <TextField
            value={'typed' in area ? area.typed : ''}
            onChangeText={(typed) => setArea({ typed })}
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
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  areas: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  outcome: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
