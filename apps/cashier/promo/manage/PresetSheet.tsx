/*
 * Edits one discount preset, or makes one where preset is null. The fields are local state that
 * starts from the preset once, at mount; save turns them into a body and hands the write to run,
 * which also serves the removal. While a write is on its way, busy disables the removal and takes
 * onClose from the sheet. The problem of a failed write stands below the fields.
 */
import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  archiveDiscountPreset,
  createDiscountPreset,
  patchDiscountPreset,
} from '../../api/promo/discountPresets';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { useNewRecord } from '../../kit/load/useNewRecord';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { percentPadText } from '../../kit/pad/padValue';
import { PadField } from '../../kit/settings/PadField';
import { ProblemText } from '../../kit/text/ProblemText';
import { useToast } from '../../kit/toast/useToast';
import { useEverywhere } from '../../shell/useEverywhere';

/** Makes or changes a discount that cashiers give with one tap. */
export function PresetSheet({ preset, onClose }: { preset: DiscountPreset | null; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const everywhere = useEverywhere();
  // Gets both a way to create and a way to patch by id; save uses it only where there is no
  // preset.
  const make = useNewRecord(createDiscountPreset, ({ id }, body) => patchDiscountPreset(id, body));
  const [name, setName] = useState(preset?.name ?? '');
  const [kind, setKind] = useState<DiscountPreset['kind']>(preset?.kind ?? 'percent');
  // Each kind has its own text, so a look at the other one loses nothing. The other starts empty:
  // 10 percent shall not turn into 10 rupiah.
  const [percent, setPercent] = useState(preset?.kind === 'percent' ? percentPadText(preset.value) : '');
  const [amount, setAmount] = useState(preset?.kind === 'amount' ? preset.value : '');
  // No cap and a cap of zero both show as an empty field.
  const [most, setMost] = useState(preset?.max_discount_minor ? `${preset.max_discount_minor}` : '');
  const { busy, problem, attempt } = useAttempt({ failedKey: 'presetEditor.failed' });
  const isPercent = kind === 'percent';
  // Number can't read a comma: "12,5" has to become "12.5", or the save button would stay
  // disabled.
  const value = isPercent ? percent.replace(',', '.') : amount;

  const run = (write: () => Promise<unknown>, done: string) =>
    attempt(async () => {
      // If this throws, the toast and the closing are skipped, so the sheet stays open with what
      // was typed.
      await write();
      toast.show(done, { tone: 'success' });
      onClose();
    });
  // Checks nothing itself: it relies on the button, which is disabled while the name is blank or
  // the value isn't a number above zero.
  const save = () => {
    // A cap that was typed for a percentage isn't sent with an amount. Null is sent rather than
    // left out, so a patch also says that there is no cap.
    const max_discount_minor = isPercent && Number(most) > 0 ? Number(most) : null;
    // The value stays text, as it is in a preset, while the cap goes as a number.
    const body = { name: name.trim(), kind, value: value.trim(), max_discount_minor };
    const write = () => (preset ? patchDiscountPreset(preset.id, body) : make(body));
    void run(write, t('presetEditor.savedTpl', { name: body.name }));
  };
  return (
    <ModalSheet
      title={t(preset ? 'presetEditor.edit' : 'presetEditor.new')}
      subtitle={everywhere()}
      onClose={busy ? undefined : onClose}
      footer={
        <>
          {preset && (
            <GhostButton
              tone="danger"
              disabled={busy}
              onPress={() =>
                void run(
                  () => archiveDiscountPreset(preset.id),
                  t('presetEditor.removedTpl', { name: preset.name }),
                )
              }
            >
              {t('presetEditor.remove')}
            </GhostButton>
          )}
          <PrimaryCta
            label={t('common.save')}
            busy={busy}
            disabled={name.trim() === '' || !(Number(value) > 0)}
            onPress={save}
            style={styles.save}
          />
        </>
      }
    >
      <FormPart label={t('presetEditor.name')} hint={t('presetEditor.nameHint')}>
        <TextField
          value={name}
          maxLength={60}
          placeholder={t('presetEditor.namePlaceholder')}
          accessibilityLabel={t('presetEditor.name')}
          onChangeText={setName}
        />
      </FormPart>
      <FormPart label={t('presetEditor.value')}>
        <SegmentedTabs
          fullWidth
          segments={[
            { id: 'percent', label: '%' },
            { id: 'amount', label: 'Rp' },
          ]}
          value={kind}
          onChange={setKind}
        />
        {isPercent ? (
          <PadField
            key="percent"
            mode="percent"
            max={100}
            decimals={2}
            title={t('presetEditor.percent')}
            value={percent}
            onChange={setPercent}
          />
        ) : (
          <PadField key="amount" title={t('presetEditor.amount')} value={amount} onChange={setAmount} />
        )}
      </FormPart>
      {isPercent && (
        <FormPart label={t('presetEditor.most')} hint={t('presetEditor.mostHint')}>
          <PadField title={t('presetEditor.most')} value={most} onChange={setMost} />
        </FormPart>
      )}
      <ProblemText style={styles.failure}>{problem}</ProblemText>
    </ModalSheet>
  );
}

/**
 * The save button takes the width that the remove button leaves.
 */
const styles = StyleSheet.create({
  save: { flexGrow: 1, flexShrink: 1 },
  failure: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
