import type { CourseGroup } from '@meradin/wire/courses/courses';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { groupName } from './groupName';

/** Which lessons of a course somebody comes to. */
export function GroupChips(props: {
  groups: readonly CourseGroup[];
  /** Null: all of them. Undefined: nobody has said it yet. */
  value: string | null | undefined;
  disabled?: boolean;
  onChange: (id: string | null) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const options = [
    ...props.groups.map((group) => ({ id: group.id, label: groupName(group, locale) })),
    { id: null, label: t('tagihan.group.all') },
  ];
  return (
    <View style={styles.chips}>
      {options.map(({ id, label }) => (
        <SelectChip
          key={id}
          label={label}
          selected={id === props.value}
          disabled={props.disabled}
          onPress={() => props.onChange(id)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
