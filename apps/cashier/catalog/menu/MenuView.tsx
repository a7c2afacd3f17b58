import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppModal } from '../../kit/modal/AppModal';
import { detailPaneWidthFor } from '../../kit/phone/gridLayout';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Tray } from '../../kit/Tray';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { BulkAddScreen } from '../bulkAdd/BulkAddScreen';
import { useBulkAdd } from '../bulkAdd/bulkAddStore';
import { type ItemEditing, useEditing } from '../editor/editorStore';
import { ItemEditor } from '../editor/ItemEditor';
import { leaveEditor } from '../editor/leaveEditor';
import { useEditorText } from '../editor/useEditorText';
import { MenuList } from './MenuList';

/** Everything that the business sells. */
export function MenuView() {
  const bulk = useBulkAdd();
  if (!bulk) return <ListAndEditor list={<MenuList />} />;
  return (
    <Tray>
      <BulkAddScreen bulk={bulk} />
    </Tray>
  );
}

/** A list of items, and beside it the one that is being changed; `shows` leaves out those of another list. */
export function ListAndEditor(props: { list: ReactNode; shows?: (editing: ItemEditing) => boolean }) {
  const isPhone = useIsPhone();
  const open = useEditing();
  const editing = open && (props.shows?.(open) ?? true) ? open : null;
  return (
    <View style={styles.work}>
      <Tray>{props.list}</Tray>
      {isPhone ? <PhoneEditor editing={editing} /> : <EditorPane editing={editing} />}
    </View>
  );
}

function EditorPane({ editing }: { editing: ItemEditing | null }) {
  const width = detailPaneWidthFor(useWindowDimensions().width);
  return (
    editing && (
      <View style={[styles.pane, { width }]}>
        <ItemEditor editing={editing} />
      </View>
    )
  );
}

function PhoneEditor({ editing }: { editing: ItemEditing | null }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <AppModal
      visible={editing !== null}
      onRequestClose={() => leaveEditor()}
      label={t('catalogItemEditor.titleEdit')}
    >
      {editing && (
        <View
          style={[
            StyleSheet.absoluteFill,
            { backgroundColor: theme.surface, paddingTop: top, paddingBottom: bottom },
          ]}
        >
          <ItemEditor editing={editing} />
        </View>
      )}
    </AppModal>
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  pane: { flexShrink: 0, minHeight: 0, height: '100%' },
});
