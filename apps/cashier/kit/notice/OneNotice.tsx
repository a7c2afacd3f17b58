import { Children, type ReactNode, useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { SP } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';
import { noteOpening } from './calm';
import { NoticePlaceContext } from './Notice';

/** On phones every row of notices is one of the menu's less: the first that has something to say, and how many more. */
export function OneNotice({ children }: { children: ReactNode }) {
  const t = useT();
  const theme = useThemeOnly();
  const [speaking, setSpeaking] = useState<readonly number[]>([]);
  const [isOpen, setOpen] = useState(false);
  const more = speaking.length - 1;
  if (isOpen && more < 1) setOpen(false);
  const first = Math.min(...speaking);
  const toggle = () => {
    noteOpening();
    setOpen(!isOpen);
  };
  return (
    <View style={styles.row}>
      <View style={styles.notices}>
        {Children.map(children, (child, at) => (
          <Place at={at} isShown={isOpen || at === first} setSpeaking={setSpeaking}>
            {child}
          </Place>
        ))}
      </View>
      {more > 0 && (
        <Press
          label={t(isOpen ? 'notices.fewer' : 'notices.moreTpl', { n: more })}
          expanded={isOpen}
          onPress={toggle}
          style={[styles.more, { backgroundColor: theme.chip }]}
        >
          {isOpen ? (
            <I.ChevronU size={20} color={theme.text} />
          ) : (
            <Text style={styles.count}>{`+${more}`}</Text>
          )}
        </Press>
      )}
    </View>
  );
}

function Place(props: {
  at: number;
  isShown: boolean;
  setSpeaking: (change: (now: readonly number[]) => readonly number[]) => void;
  children: ReactNode;
}) {
  const { at, isShown, setSpeaking } = props;
  const speak = useCallback(() => {
    setSpeaking((now) => [...now, at]);
    return () => setSpeaking((now) => now.filter((other) => other !== at));
  }, [at, setSpeaking]);
  const place = useMemo(() => ({ isShown, speak }), [isShown, speak]);
  return <NoticePlaceContext value={place}>{props.children}</NoticePlaceContext>;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  notices: { flex: 1, minWidth: 0 },
  more: {
    width: 44,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    marginLeft: SP.sm - SP.lg,
    marginRight: SP.lg,
    marginBottom: SP.md,
    borderRadius: 14,
  },
  count: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
});
