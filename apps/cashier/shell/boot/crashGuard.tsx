import { Component, type ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { currentLang, translate } from '../../i18n/translate';
import { Btn } from '../../kit/phone/Btn';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

const forgotten = new Set<() => void>();
/** Hears that what was on the screen broke it: whatever would be drawn again by itself has to go first. */
export function onCrash(forget: () => void): () => void {
  forgotten.add(forget);
  return () => forgotten.delete(forget);
}

/** Reports what breaks while drawing, and offers to draw anew: an empty window would stop the shop. */
export function crashGuard<P extends object>(
  Root: ComponentType<P>,
  report: (error: unknown) => string,
): ComponentType<P> {
  return class CrashGuard extends Component<P, { crashed: boolean }> {
    override state = { crashed: false };
    static getDerivedStateFromError = () => ({ crashed: true });

    override componentDidCatch(error: unknown) {
      report(error);
    }

    override render() {
      if (!this.state.crashed) return <Root {...this.props} />;
      const retry = () => {
        for (const forget of forgotten) forget();
        this.setState({ crashed: false });
      };
      return <Crashed onRetry={retry} />;
    }
  };
}

/** Stands above the providers, so it asks for its texts itself. */
function Crashed({ onRetry }: { onRetry: () => void }) {
  const t = (key: string) => translate(key, currentLang() ?? 'ID');
  const theme = useThemeOnly();
  return (
    <View style={[styles.screen, { backgroundColor: theme.surface }]}>
      <Text style={styles.title}>{t('shell.crashed.title')}</Text>
      <Text style={styles.body}>{t('shell.crashed.body')}</Text>
      <View>
        <Btn label={t('shell.crashed.retry')} icon="refresh" onPress={onRetry} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24, gap: 12 },
  title: { fontSize: 22, lineHeight: 28, fontWeight: '700', textAlign: 'center' },
  body: { fontSize: 15, lineHeight: 21, textAlign: 'center', maxWidth: 360 },
});
