/*
 * Draws the menu sheet of one order from a list of entries that the caller builds. The component
 * holds no state: it maps each entry to a pressable row, and a press closes the sheet and then
 * runs the entry's own action. Colours follow from two flags, where being switched off wins over
 * being dangerous.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I, type IconComponent } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export interface MenuEntry {
  /**
   * Serves both as the React key and, behind "menu-", as the testID, so it has to be unique within
   * one list of entries.
   */
  key: string;
  icon: IconComponent;
  label: string;
  sub?: string | undefined;
  /**
   * Turns the row rose while it can be pressed; together with isOff the row falls back to navy and
   * a muted label. The list is drawn as given, so the caller has to put such entries last.
   */
  isDanger?: boolean;
  /** It can't be done now; `sub` says why. */
  isOff?: boolean;
  onPress: () => void;
}

/** What is done with an order now and then. What can't be undone stands last, in red. */
export function GoodsMenu(props: { title: string; entries: readonly MenuEntry[]; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { entries, onClose } = props;
  return (
    <ModalSheet onClose={onClose} title={t('titipanBoard.more')} subtitle={props.title} width={460}>
      <View>
        {entries.map(({ key, icon: Icon, label, sub, isDanger, isOff, onPress }) => {
          const tone = isDanger && !isOff ? theme.tonesRose : theme.tonesNavy;
          return (
            <Press
              key={key}
              testID={`menu-${key}`}
              disabled={isOff}
              onPress={() => {
                // Close first, act second. If the entry opens another sheet through the same state
                // that shows this menu, the reverse order would let onClose wipe out what onPress
                // has just set.
                onClose();
                onPress();
              }}
              style={[styles.entry, { borderColor: theme.rowRule }]}
            >
              <View style={[styles.icon, { backgroundColor: tone.bg }]}>
                <Icon size={20} color={tone.fg} />
              </View>
              <View style={styles.texts}>
                <Text
                  style={[
                    styles.label,
                    isDanger && !isOff && { color: tone.fg },
                    isOff && { color: theme.textSub },
                  ]}
                >
                  {label}
                </Text>
                {sub && <SubText style={styles.sub}>{sub}</SubText>}
              </View>
              {!isOff && <I.Chevron size={18} color={theme.textMuted} />}
            </Press>
          );
        })}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  entry: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, borderTopWidth: 1 },
  icon: { width: 40, height: 40, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, paddingVertical: 8 },
  label: { fontSize: 16, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 17, fontVariant: ['tabular-nums'] },
});
