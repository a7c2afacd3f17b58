import type { NewPointLevel, PointLevel } from '@meradin/wire/customers/pointLevels';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { padMoney, padNumber, padTextOf } from '../../kit/pad/padValue';
import { Field } from '../../kit/settings/Field';
import { Note } from '../../kit/settings/Note';

const NAME_MAX = 30;

/** Adds a level, or changes the one it is given. */
export function PointLevelSheet(props: {
  level?: PointLevel;
  /** Rejects when it wasn't saved. */
  onSave: (level: NewPointLevel) => Promise<unknown>;
  onRemove: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const { level, onClose } = props;
  const [name, setName] = useState(level?.name_localized['id-ID'] ?? '');
  const [threshold, setThreshold] = useState(String(level?.threshold_amount ?? 1_000_000));
  const [times, setTimes] = useState(padTextOf(Number(level?.earn_multiplier ?? 1.5)));
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const save = useOneAtATime(async () => {
    if (!name.trim()) return setError(t('pointLevels.nameMissing'));
    setBusy(true);
    setError(null);
    try {
      await props.onSave({
        name_localized: { ...level?.name_localized, 'id-ID': name.trim() },
        threshold_amount: padMoney(threshold),
        earn_multiplier: (padNumber(times) ?? 1).toFixed(2),
      });
    } catch (failure) {
      setError(translateApiError(failure, t, 'memberMoney.failed'));
      setBusy(false);
    }
  });
  return (
    <ModalSheet
      open
      title={level ? t('pointLevels.title') : t('pointLevels.add')}
      icon={I.Gift}
      width={480}
      onClose={busy ? undefined : onClose}
      footer={
        <>
          {level && (
            <GhostButton icon={I.Trash} disabled={busy} onPress={props.onRemove} style={styles.half}>
              {t('pointLevels.remove')}
            </GhostButton>
          )}
          <PrimaryCta label={t('common.save')} busy={busy} onPress={() => void save()} style={styles.half} />
        </>
      }
    >
      <View style={styles.form}>
        <Field label={t('pointLevels.name')} flex>
          <TextField
            value={name}
            maxLength={NAME_MAX}
            placeholder={t('pointLevels.nameHint')}
            accessibilityLabel={t('pointLevels.name')}
            onChangeText={setName}
          />
        </Field>
        <View style={styles.numbers}>
          <Field label={t('pointLevels.threshold')}>
            <PadAmountTile
              title={t('pointLevels.threshold')}
              value={threshold}
              onChange={setThreshold}
              zeroOk
            />
          </Field>
          <Field label={t('pointLevels.times')}>
            <PadAmountTile
              title={t('pointLevels.times')}
              mode="decimal"
              value={times}
              onChange={setTimes}
              max={99}
            />
          </Field>
        </View>
        {error && <Note tone="danger">{error}</Note>}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1 },
  form: { gap: 14, paddingBottom: 8 },
  numbers: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
});
