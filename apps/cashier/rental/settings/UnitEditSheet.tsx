import type { RentalConfig, RentalKelas, RentalUnit } from '@meradin/domain/rental/config';
import { comparableTable } from '@meradin/domain/text/comparableTable';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { useTakeAway } from '../../shell/useTakeAway';
import { useTables } from '../../tables/useTables';
import { ApplyButton } from '../ApplyButton';
import { ArtPicker } from '../art/ArtPicker';
import { isRentalArtKey, resolveArt } from '../art/artKeys';
import { OutOfOrder } from '../OutOfOrder';
import { putOps, putTable, removeUnit } from './draftStore';
import { takenCodes } from './takenCodes';

/** One unit: its name, its class, and the way out of rental. */
export function UnitEditSheet(props: {
  config: RentalConfig;
  classes: readonly RentalKelas[];
  unit: RentalUnit;
  /** The server doesn't know it yet. */
  isNew: boolean;
  onClose: () => void;
}) {
  const t = useT();
  const { config, classes, unit, onClose } = props;
  const { table_id, outlet_id } = unit;
  const { takeAway, busy, sheet } = useTakeAway();
  const [code, setCode] = useState(unit.code);
  const [kelasId, setKelasId] = useState(unit.kelas_id);
  const category = config.categories.find(
    ({ id }) => id === classes.find((kelas) => kelas.id === kelasId)?.category_id,
  );
  const usual = resolveArt({ categoryKey: category?.image_key, kind: category?.kind });
  const [own, setOwn] = useState(unit.image_key);
  const picture = isRentalArtKey(own) ? own : usual;
  const tables = useTables(outlet_id).data ?? [];
  const table = tables.find(({ id }) => id === table_id);
  const clean = code.trim().replace(/\s+/g, ' ');
  const taken = takenCodes(tables, config, outlet_id, table_id);
  const isTaken = taken.some((each) => comparableTable(each) === comparableTable(clean));

  const apply = () => {
    if (clean !== unit.code) putTable({ id: table_id, outlet_id, code: clean });
    const image_key = picture === usual ? null : picture;
    if (kelasId !== unit.kelas_id || image_key !== (unit.image_key ?? null)) {
      putOps({ op: 'unit.put', data: { table_id, kelas_id: kelasId, image_key } });
    }
    onClose();
  };
  const stopRenting = () => {
    removeUnit(table_id);
    onClose();
  };
  const remove = () =>
    props.isNew
      ? stopRenting()
      : takeAway({
          needed: 'unit',
          key: table_id,
          outletId: outlet_id,
          words: {
            title: t('takeAway.unit.titleTpl', { code: unit.code }),
            counted: t('fitur.off.bookings'),
            body: t('takeAway.unit.body'),
            yes: t('rental.unit.remove'),
            no: t('common.cancel'),
          },
          go: stopRenting,
        });
  if (sheet) return sheet;
  return (
    <ModalSheet
      title={unit.code}
      onClose={onClose}
      footer={
        <>
          <GhostButton tone="danger" disabled={busy} onPress={remove}>
            {t('rental.unit.remove')}
          </GhostButton>
          <ApplyButton disabled={clean === '' || isTaken} onPress={apply} />
        </>
      }
    >
      <View style={styles.body}>
        <TextField
          value={code}
          maxLength={32}
          // A café table gets its name on the floor plan.
          editable={!props.isNew || table === undefined}
          accessibilityLabel={t('rental.setup.what.names')}
          onChangeText={setCode}
        />
        {isTaken && <Note tone="danger">{t('rental.setup.nameTaken', { name: clean })}</Note>}
        {classes.length > 1 && (
          <View style={styles.classes}>
            {classes.map(({ id, name }) => (
              <SelectChip key={id} label={name} selected={id === kelasId} onPress={() => setKelasId(id)} />
            ))}
          </View>
        )}
        <ArtPicker value={picture} onChange={setOwn} />
        {!props.isNew && (
          <OutOfOrder
            outletId={outlet_id}
            tableId={table_id}
            isBroken={unit.maintenance_at !== null}
            reason={table?.maintenance_reason ?? ''}
          />
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12 },
  classes: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
