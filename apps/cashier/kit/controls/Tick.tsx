import { StyleSheet, View } from 'react-native';
import { I } from '../icons/I';
import { useThemeOnly } from '../theme/useTheme';

/** The box of a row that can be ticked. The row says what it is about. */
export function Tick({ isOn }: { isOn: boolean }) {
  const { text, surface, chipBorder } = useThemeOnly();
  return (
    <View
      style={[styles.tick, { borderColor: isOn ? text : chipBorder, backgroundColor: isOn ? text : surface }]}
    >
      {isOn && <I.Check size={16} color={surface} strokeWidth={3} />}
    </View>
  );
}

const styles = StyleSheet.create({
  tick: {
    width: 24,
    height: 24,
    borderRadius: 8,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
