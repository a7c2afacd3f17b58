import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { attachModifierGroup } from '../../../api/catalog/itemWrites';
import { useLocale } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Spinner } from '../../../kit/motion/Spinner';
import { Press } from '../../../kit/Press';
import { ProblemText } from '../../../kit/text/ProblemText';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { itemWritten } from '../../visibilitySignal';
import { useTyped } from '../editorStore';
import { useEditorText } from '../useEditorText';
import { useSaveAttempt } from '../useSaveAttempt';
import { groupSummary } from './groupSummary';
import { useBusinessGroups } from './useBusinessGroups';
import { useGroupEdit } from './useGroupEdit';

/** Options that another item has already, or new ones. */
export function GroupPicker({ item }: { item: CatalogItem }) {
  const [isPicking, setPicking] = useTyped<true>('optionPicker');
  return isPicking ? <Picker item={item} onClose={() => setPicking(undefined)} /> : null;
}

function Picker({ item, onClose }: { item: CatalogItem; onClose: () => void }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { open } = useGroupEdit();
  const { busy, problem, attempt } = useSaveAttempt();
  const [adding, setAdding] = useState('');
  const used = new Set(item.modifier_groups?.map(({ id }) => id));
  const groups = useBusinessGroups().filter(({ id }) => !used.has(id));

  const pick = (groupId: string) =>
    attempt(async () => {
      setAdding(groupId);
      await attachModifierGroup(item.id, groupId);
      itemWritten();
      onClose();
    });
  const make = () => {
    onClose();
    open();
  };

  return (
    <ModalSheet
      title={t('catalogItemEditor.modifiers.add')}
      subtitle={groups.length > 0 ? t('catalogItemEditor.modifiers.pickHint') : undefined}
      subtitleLines={2}
      width={520}
      onClose={busy ? undefined : onClose}
      footer={
        <PrimaryCta
          icon={I.Plus}
          label={t('catalogItemEditor.modifiers.new')}
          disabled={busy}
          onPress={make}
          style={styles.make}
        />
      }
    >
      {groups.map((group) => {
        const name = pickLocalized(group.name_localized, locale, '—');
        return (
          <Press
            key={group.id}
            label={name}
            hint={groupSummary(group, t, locale)}
            disabled={busy}
            onPress={() => void pick(group.id)}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <View style={styles.texts}>
              <Text style={styles.name}>{name}</Text>
              <SubText style={styles.note}>{groupSummary(group, t, locale)}</SubText>
            </View>
            {busy && adding === group.id ? (
              <Spinner size={18} color={theme.textSub} />
            ) : (
              <I.Plus size={20} color={theme.textSub} />
            )}
          </Press>
        );
      })}
      {groups.length === 0 && (
        <SubText style={styles.hint}>{t('catalogItemEditor.modifiers.noneHint')}</SubText>
      )}
      <ProblemText style={styles.hint}>{problem}</ProblemText>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  make: { flex: 1 },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  texts: { flex: 1, gap: 2, paddingVertical: 10 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 18 },
  hint: { marginTop: 8, fontSize: 15, lineHeight: 21 },
});
