/*
 * Edits a slot of a package, or makes a new one, from a form that lies in the editor's store. The
 * sheet is there exactly as long as that form: open fills it from elsewhere, change takes what is
 * typed, and close empties it. Whether the form's slotId leads to a slot decides between creating
 * and patching, and whether delete and move are offered. Save and delete run through send, which
 * closes after success, while a move leaves the sheet open so that a choice can go several places
 * in a row.
 */
import { validateSlot } from '@meradin/domain/catalog/bundleSlot';
import type { BundleSlot } from '@meradin/wire/catalog/bundleSlots';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  createBundleSlotOfflineAware,
  deleteBundleSlotOfflineAware,
  findSlot,
  patchBundleSlotOfflineAware,
} from '../../../api/catalog/bundleSlots';
import { useT } from '../../../i18n/I18nProvider';
import { clampText } from '../../../i18n/textLimits';
import { CountStepper } from '../../../kit/controls/CountStepper';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { SubText, Text } from '../../../kit/text/Text';
import { useOpenItem } from '../useDraft';
import { useBundleWrite } from './useBundle';
import { type ChoiceForm, useChoiceForm } from './useChoiceForm';

/**
 * The upper end of both steppers.
 */
const MOST = 99;

/** A choice's name and numbers, its place, and its removal. */
export function ChoiceSheet({ slots }: { slots: readonly BundleSlot[] }) {
  const { form } = useChoiceForm();
  // Each call of open makes a new eventId, so the key mounts a fresh sheet, and a delete question
  // left from the one before doesn't carry over.
  return form ? <OpenSheet key={form.eventId} form={form} slots={slots} /> : null;
}

function OpenSheet({ form, slots }: { form: ChoiceForm; slots: readonly BundleSlot[] }) {
  const t = useT();
  const { item } = useOpenItem();
  const { change, close } = useChoiceForm();
  const { busy, attempt } = useAttempt();
  const write = useBundleWrite();
  const [isDeleting, askDelete] = useState(false);
  const slot = findSlot(slots, form.slotId);
  // indexOf compares by identity, so slot has to be the very object that is in slots. A choice
  // that is yet to be made gets -1.
  const place = slot ? slots.indexOf(slot) : -1;
  // Uses the slot's own field names, so save can compare the two key by key. The name is trimmed
  // here and not in the field, where that would swallow the space before the next word.
  const body = { name: form.name.trim(), min_pick: form.minPick, max_pick: form.maxPick };

  // When write answers false the form stays as typed, ready for another try.
  const send = (work: Parameters<typeof write>[0]) =>
    attempt(async () => {
      if (await write(work)) close();
    });
  const save = () => {
    if (!item) return;
    // The id comes from the form, so trying again after a failure sends the same one.
    if (!slot) return send(() => createBundleSlotOfflineAware(item.id, body, form.eventId));
    // Sends just the fields that differ. With 1 to 3 picks stored and the least raised to 2, only
    // min_pick: 2 goes out; with no difference the sheet closes without a write.
    const changed = Object.entries(body).filter(
      ([field, value]) => slot[field as keyof BundleSlot] !== value,
    );
    if (changed.length === 0) return close();
    return send(() => patchBundleSlotOfflineAware(slot.id, Object.fromEntries(changed)));
  };
  const move = (by: number) =>
    attempt(async () => {
      const moved = slots.filter((each) => each !== slot);
      // The slot is taken out first, so place + by is its index in the finished list. Moving C up
      // in A, B, C starts from place 2, leaves A, B and puts C in at 1: A, C, B. The buttons need
      // a slot and are disabled at the ends, which keeps the index within the list.
      moved.splice(place + by, 0, slot!);
      // Numbers the places anew from 0 and keeps those that differ from what is stored. If A, B, C
      // had 0, 1, 2, then A is skipped, C gets 1 and B gets 2. Gaps or repeated numbers are evened
      // out on the way.
      const off = moved.flatMap((each, display_order) =>
        each.display_order === display_order ? [] : { id: each.id, display_order },
      );
      // Goes to write as one piece of work, so several patches lead to one toast and not to one
      // each.
      await write(() =>
        Promise.all(off.map(({ id, display_order }) => patchBundleSlotOfflineAware(id, { display_order }))),
      );
    });

  // Deleting takes two presses: the first only sets isDeleting, which swaps the fields for a
  // question and the footer for cancel and delete, and the second sends it. While busy, the sheet
  // gets no onClose.
  return (
    <ModalSheet
      onClose={busy ? undefined : close}
      title={t(slot ? 'bundles.editSlotTitle' : 'bundles.addSlot')}
      width={480}
      footer={
        isDeleting && slot ? (
          <>
            <GhostButton disabled={busy} onPress={() => askDelete(false)}>
              {t('common.cancel')}
            </GhostButton>
            <GhostButton
              tone="danger"
              disabled={busy}
              onPress={() => void send(() => deleteBundleSlotOfflineAware(slot.id))}
            >
              {t('bundles.deletePart')}
            </GhostButton>
          </>
        ) : (
          <>
            {slot && (
              <GhostButton tone="danger" disabled={busy} onPress={() => askDelete(true)}>
                {t('bundles.deletePart')}
              </GhostButton>
            )}
            <PrimaryCta
              label={t('common.save')}
              busy={busy}
              disabled={!validateSlot(form).valid}
              onPress={() => void save()}
              style={styles.save}
            />
          </>
        )
      }
    >
      {isDeleting ? (
        <Text style={styles.question}>{t('bundles.deletePartConfirmTpl', { name: slot?.name ?? '' })}</Text>
      ) : (
        <>
          <FormPart label={t('bundles.slotNameLabel')}>
            <TextField
              purpose="itemName"
              value={form.name}
              onChangeText={(name) => change({ name: clampText(name, 'bundleSlotName') })}
              placeholder={t('bundles.slotNamePlaceholder')}
              accessibilityLabel={t('bundles.slotNameLabel')}
              autoFocus={!slot}
            />
          </FormPart>
          <Count
            label={t('bundles.minPick')}
            hint={t('bundles.minPickHint')}
            count={form.minPick}
            min={0}
            onChange={(minPick) => change({ minPick, maxPick: Math.max(form.maxPick, minPick) })}
          />
          <Count
            label={t('bundles.maxPick')}
            count={form.maxPick}
            min={Math.max(1, form.minPick)}
            onChange={(maxPick) => change({ maxPick })}
          />
          {slot && slots.length > 1 && (
            <View style={styles.moves}>
              <GhostButton icon={I.ChevronU} disabled={busy || place === 0} onPress={() => void move(-1)}>
                {t('bundles.moveUp')}
              </GhostButton>
              <GhostButton
                icon={I.ChevronD}
                disabled={busy || place === slots.length - 1}
                onPress={() => void move(1)}
              >
                {t('bundles.moveDown')}
              </GhostButton>
            </View>
          )}
        </>
      )}
    </ModalSheet>
  );
}

function Count(props: {
  label: string;
  hint?: string;
  count: number;
  /**
   * 0 for the least, so a choice may be skipped; for the most it is the least itself, but no lower
   * than 1. Raising the least lifts the most along with it, so 1 to 1 becomes 2 to 2 and never 2
   * to 1.
   */
  min: number;
  onChange: (count: number) => void;
}) {
  return (
    <View role="group" aria-label={props.label} style={styles.count}>
      <View style={styles.texts}>
        <Text style={styles.label}>{props.label}</Text>
        {props.hint && <SubText style={styles.hint}>{props.hint}</SubText>}
      </View>
      <CountStepper count={props.count} min={props.min} max={MOST} onChange={props.onChange} />
    </View>
  );
}

const styles = StyleSheet.create({
  save: { flex: 1 },
  question: { paddingVertical: 12, fontSize: 16, lineHeight: 22 },
  count: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 17 },
  moves: { flexDirection: 'row', gap: 8, marginTop: 8 },
});
