import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { FormPart } from '../../../kit/form/FormPart';
import { I } from '../../../kit/icons/I';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { changeDraft } from '../editorStore';
import { useDraft } from '../useDraft';
import { NewChoice } from './NewChoice';

const LONGEST_TAG = 40;

/** Words of the owner's own, such as "pedas". A tap takes one off. */
export function TagPart() {
  const t = useT();
  const theme = useThemeOnly();
  const { tags } = useDraft();
  const add = (tag: string) => {
    if (!tags.includes(tag)) changeDraft({ tags: [...tags, tag] });
    return true;
  };
  return (
    <FormPart label={t('catalogItemEditor.field.tags')}>
      <View style={styles.chips}>
        {tags.map((tag) => (
          <SelectChip
            key={tag}
            label={tag}
            selected
            accessibilityLabel={t('catalogItemEditor.field.tagRemoveTpl', { tag })}
            trailing={<I.X size={16} color={theme.textSub} />}
            onPress={() => changeDraft({ tags: tags.filter((each) => each !== tag) })}
          />
        ))}
        <NewChoice
          label={t('catalogItemEditor.field.customTagAdd')}
          limit={(text) => [...text].slice(0, LONGEST_TAG).join('')}
          onAdd={add}
        />
      </View>
    </FormPart>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
