/*
 * Draws one slot of a package as a heading with its pick rule and a row for each option, where
 * pressing a row lets its upcharge be changed or the option removed. Two views of the slot meet
 * here: slot gives the rows as stored, choice tells what can be had now, and useOptionRows joins
 * them by option id. The heading's buttons fill forms in the editor's store, while the option
 * being repriced is local state. Writes go through useBundleWrite, which shows a failure itself
 * and answers false, so the callers only decide whether to go on.
 */
import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { whatIsShort } from '@meradin/domain/catalog/whatIsShort';
import type { BundleSlot, BundleSlotOption } from '@meradin/wire/catalog/bundleSlots';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  createBundleSlotOptionOfflineAware,
  deleteBundleSlotOptionOfflineAware,
  patchBundleSlotOptionOfflineAware,
} from '../../../api/catalog/bundleSlots';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { fmtNum } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { UNDO_MS } from '../../../kit/toast/undoMs';
import { useToast } from '../../../kit/toast/useToast';
import { useStore } from '../../../platform/createStore';
import type { BundleChoice } from '../../bundleChoices';
import { catalogLists } from '../../catalogStore';
import { backOnSale } from '../../tempOut/backOnSale';
import { pickRangeLabel } from './pickRangeLabel';
import { useBundleWrite } from './useBundle';
import { useChoiceForm, useOptionsForm } from './useChoiceForm';

/** A choice of a package with what may be taken for it. */
export function ChoiceSection({ slot, choice }: { slot: BundleSlot; choice: BundleChoice }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const write = useBundleWrite();
  const form = useChoiceForm();
  const { open: addOptions } = useOptionsForm();
  // The option whose pad is open, as it was when pressed; null means no pad. Unlike the forms in
  // the editor's store, it is lost when this section unmounts and doesn't count as unsaved work.
  const [edited, setEdited] = useState<BundleSlotOption | null>(null);
  const rowOf = useOptionRows(choice);
  const rule = pickRangeLabel(t, choice);
  const short = whatIsShort([choice]);
  // Asked for this choice alone. Both null and 'empty' come out as 0, which leaves the plain rule
  // in the heading; a number above 0 turns it gold and is named in the text.
  const missing = short && short !== 'empty' ? short.missing : 0;

  // The pad closes before the delete is sent, so nothing more can be submitted from it meanwhile.
  // The toast with its undo comes only after write has answered true, which it also does for a
  // delete that is still queued.
  const remove = async (option: BundleSlotOption) => {
    setEdited(null);
    const { item_variant_id, upcharge_minor, display_order } = option;
    if (!(await write(() => deleteBundleSlotOptionOfflineAware(option.id)))) return;
    // Made once, outside the undo handler, so a second press on undo sends the same id again and
    // not a new one.
    const eventId = newClientEventId();
    // The old id is left out: undo makes a new option in the same slot, with the size, upcharge
    // and place of the deleted one.
    const back = { item_variant_id, upcharge_minor, display_order };
    // This rowOf belongs to the render in which the delete was pressed, so it still finds the
    // label even if the option has left the list by now.
    toast.show(t('bundles.optionDeletedFromTpl', { name: rowOf(option).label, part: slot.name }), {
      ms: UNDO_MS,
      action: {
        label: t('bundles.undo'),
        onPress: () => void write(() => createBundleSlotOptionOfflineAware(slot.id, back, eventId)),
      },
    });
  };
  // A refused write leaves the pad open, so the typed amount can be sent again.
  const reprice = async (option: BundleSlotOption, text: string) => {
    // Text that gives no number counts as no upcharge: '5000' becomes 5000 and '' becomes 0. The
    // pad starts out empty for an upcharge of 0, so saving it untouched gives 0 again.
    const upcharge_minor = Number(text) || 0;
    const isSame = upcharge_minor === option.upcharge_minor;
    // An unchanged amount is tested first and closes the pad without calling write, so no change
    // is sent or queued for it.
    if (isSame || (await write(() => patchBundleSlotOptionOfflineAware(option.id, { upcharge_minor }))))
      setEdited(null);
  };

  return (
    <View role="group" aria-label={slot.name} style={styles.section}>
      <View style={[styles.head, { borderColor: theme.rowRule }]}>
        <Press label={`${slot.name}, ${rule}`} onPress={() => form.open(slot)} style={styles.about}>
          <Text numberOfLines={2} style={styles.name}>
            {slot.name}
          </Text>
          <Text style={[styles.rule, { color: missing ? theme.tonesGold.fg : theme.textSub }]}>
            {missing ? t('bundles.missingTpl', { rule, n: missing }) : rule}
          </Text>
        </Press>
        <Press
          label={t('bundles.addOptionTpl', { name: slot.name })}
          onPress={() => addOptions(slot.id)}
          style={styles.add}
        >
          <I.Plus size={18} color={theme.textSub} />
          <Text style={styles.addText}>{t('bundles.addOption')}</Text>
        </Press>
      </View>
      {slot.options.map((option) => {
        // isGone only mutes the label. The row can still be pressed, so an option that can't be
        // had now can still be repriced or removed.
        const { label, note, isGone } = rowOf(option);
        return (
          <Press
            key={option.id}
            label={`${label}, +${fmtNum(option.upcharge_minor)}`}
            hint={note}
            onPress={() => setEdited(option)}
            style={[styles.option, { borderColor: theme.rowRule }]}
          >
            <View style={styles.texts}>
              <Text numberOfLines={2} style={[styles.label, isGone && { color: theme.textMuted }]}>
                {label}
              </Text>
              {note && <Text style={[styles.note, { color: theme.tonesRose.fg }]}>{note}</Text>}
            </View>
            <Text style={[styles.amount, option.upcharge_minor === 0 && { color: theme.textMuted }]}>
              {`+${fmtNum(option.upcharge_minor)}`}
            </Text>
          </Press>
        );
      })}
      {edited && (
        <PadEntrySheet
          open
          title={rowOf(edited).label}
          subtitle={t('bundles.upchargeOneHint')}
          initial={String(edited.upcharge_minor || '')}
          replaceOnType
          zeroOk
          primaryLabel={t('common.save')}
          onSubmit={(text) => void reprice(edited, text)}
          secondary={{ label: t('bundles.optionDelete'), danger: true, onPress: () => void remove(edited) }}
          onClose={() => setEdited(null)}
        />
      )}
    </View>
  );
}

/** What an option is called, and why a guest can't take it now. */
function useOptionRows(choice: BundleChoice) {
  const t = useT();
  const locale = useLocale();
  const items = useStore(catalogLists)?.items;
  return (option: BundleSlotOption): { label: string; note?: string; isGone: boolean } => {
    // The stored options are the longer list: one that is missing from choice isn't offered at
    // all, while one that is there may still be out for a time. The two cases get different notes.
    const offered = choice.options.find(({ id }) => id === option.id);
    if (!offered) {
      // Without an entry in choice there is no ready label, so the name is looked up by the
      // item_id that useBundle fills in where it can. If the lists or the item can't be found, a
      // dash takes its place.
      const item = items?.find(({ id }) => id === option.item_id);
      return { label: (item && pickName(item, locale)) || '—', note: t('bundles.notSold'), isGone: true };
    }
    const { label, item, isOut } = offered;
    // Only a time that isTempOutActive accepts is passed on; otherwise the text is empty.
    const until = isTempOutActive(item.temp_out_until) ? (item.temp_out_until ?? '') : '';
    // The note depends on isOut and not on the time, so an option that is out without an active
    // time gets one too.
    const note = isOut ? t('bundles.outUntilTpl', { when: backOnSale(t, until, locale) }) : undefined;
    return { label, ...(note && { note }), isGone: isOut };
  };
}

const styles = StyleSheet.create({
  section: { marginTop: 20 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 56, borderBottomWidth: 1 },
  about: { flex: 1, minHeight: 44, justifyContent: 'center', paddingVertical: 6 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  rule: { fontSize: 13, lineHeight: 17, fontWeight: '500' },
  add: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  addText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  option: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 6,
    borderBottomWidth: 1,
  },
  texts: { flex: 1, minWidth: 0 },
  label: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  note: { fontSize: 12.5, lineHeight: 16, fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
