import type { RentalConfig, RentalKelas } from '@meradin/domain/rental/config';
import { nextFreeNumber, ownUnitNames, rentalUnitNames } from '@meradin/domain/rental/setup/unitNames';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { SubText } from '../../kit/text/Text';
import { useTables } from '../../tables/useTables';
import { rangeText } from '../setup/setupTexts';
import type { DraftTable } from './configDraft';
import { putOps, putTable } from './draftStore';
import { takenCodes } from './takenCodes';

/** "Meja" of "Meja 8": what further units of a class are called. */
const prefixOf = (code: string | undefined) => code?.replace(/\s*\d+$/, '') ?? '';

/** Several units of a class at once: new ones, numbered on from those that are there, or tables that exist. */
export function BulkUnitSheet(props: {
  config: RentalConfig;
  outletId: string;
  classes: readonly RentalKelas[];
  onClose: () => void;
}) {
  const t = useT();
  const { config, outletId, classes, onClose } = props;
  const usual = (kelasId: string) =>
    prefixOf(config.units.findLast((unit) => unit.kelas_id === kelasId)?.code) ||
    classes.find(({ id }) => id === kelasId)!.name;
  const [kelasId, setKelasId] = useState(classes[0]!.id);
  const [prefix, setPrefix] = useState(() => usual(kelasId));
  const [count, setCount] = useState(1);
  const tables = useTables(outletId).data ?? [];
  const taken = takenCodes(tables, config, outletId);
  const name = prefix.trim();
  const own = ownUnitNames(prefix, taken);
  const names = own?.names ?? rentalUnitNames(name, count, taken);
  const [joined, setJoined] = useState<readonly string[]>([]);
  const bills = useActiveTabs(outletId);
  const free = tables.filter(
    ({ id, archived_at }) =>
      !archived_at &&
      !config.units.some(({ table_id }) => table_id === id) &&
      bills?.every(({ table_id }) => table_id !== id),
  );
  const isJoining = joined.length > 0;
  const mayAdd = own
    ? names.length > 0 && own.clash === undefined && names.every((each) => each.length <= 32)
    : name !== '' && name.length <= 28 && nextFreeNumber(name, taken) + count <= 99_999;

  const add = () => {
    const tables: DraftTable[] = isJoining
      ? free
          .filter(({ id }) => joined.includes(id))
          .map(({ id, code }) => ({ id, outlet_id: outletId, code, isKnown: true }))
      : names.map((code) => ({ id: newClientEventId(), outlet_id: outletId, code }));
    for (const table of tables) {
      putTable(table);
      putOps({ op: 'unit.put', data: { table_id: table.id, kelas_id: kelasId } });
    }
    onClose();
  };
  return (
    <ButtonSheet
      title={t('rental.unit.addTitle')}
      subtitle={name && !isJoining ? (own?.names.join(' · ') ?? rangeText(names)) : undefined}
      onClose={onClose}
      label={t('rental.unit.addN', { n: isJoining ? joined.length : names.length })}
      disabled={!isJoining && !mayAdd}
      onPress={add}
    >
      <View style={styles.body}>
        {classes.length > 1 && (
          <View style={styles.classes}>
            {classes.map((kelas) => (
              <SelectChip
                key={kelas.id}
                label={kelas.name}
                selected={kelas.id === kelasId}
                onPress={() => {
                  setKelasId(kelas.id);
                  setPrefix(usual(kelas.id));
                }}
              />
            ))}
          </View>
        )}
        {!isJoining && (
          <>
            <View style={styles.field}>
              <SubText style={styles.label}>{t('rental.unit.prefix')}</SubText>
              <TextField
                value={prefix}
                maxLength={1000}
                accessibilityLabel={t('rental.unit.prefix')}
                onChangeText={setPrefix}
              />
              <SubText style={styles.label}>{t('rental.unit.ownNames')}</SubText>
              {own?.clash !== undefined && (
                <Note tone="danger">{t('rental.setup.nameTaken', { name: own.clash })}</Note>
              )}
            </View>
            {!own && (
              <SettingsRow label={t('rental.setup.what.count')} last controlEnd>
                <CountStepper count={count} min={1} max={99} onChange={setCount} />
              </SettingsRow>
            )}
          </>
        )}
        {free.length > 0 && (
          <View style={styles.field}>
            <SubText style={styles.label}>{t('rental.unit.join')}</SubText>
            <View style={styles.classes}>
              {free.map(({ id, code }) => (
                <SelectChip
                  key={id}
                  label={code}
                  selected={joined.includes(id)}
                  onPress={() =>
                    setJoined(joined.includes(id) ? joined.filter((each) => each !== id) : [...joined, id])
                  }
                />
              ))}
            </View>
          </View>
        )}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12 },
  classes: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  field: { gap: 6 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
