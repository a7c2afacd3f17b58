import { View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { I18nProvider, useT } from './i18n/I18nProvider';
import { I } from './kit/icons/I';
import { Press } from './kit/Press';
import { Text } from './kit/text/Text';
import { useThemeOnly } from './kit/theme/useTheme';
import { useFontsReady } from './platform/fonts';

// The parts of the kit on pages of their own. A release build leaves out what stands behind `__DEV__`.
const Gallery =
  __DEV__ && /[?&]gallery/.test(globalThis.location?.search) && require('./gallery/Gallery').Gallery;

export function App() {
  const fontsReady = useFontsReady();
  if (!fontsReady) return null;
  return (
    <SafeAreaProvider>
      <I18nProvider>{Gallery ? <Gallery /> : <Start />}</I18nProvider>
    </SafeAreaProvider>
  );
}

function Start() {
  const theme = useThemeOnly();
  const t = useT();
  return (
    <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: theme.frameBg }}>
      <Text style={{ fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 32 }}>Meradin</Text>
      <Press label={t('common.retry')}>
        <I.Refresh />
      </Press>
    </View>
  );
}
