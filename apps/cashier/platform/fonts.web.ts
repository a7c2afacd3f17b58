import Inter_400Regular from '@fontsource/inter/files/inter-latin-400-normal.woff2';
import Inter_500Medium from '@fontsource/inter/files/inter-latin-500-normal.woff2';
import Inter_600SemiBold from '@fontsource/inter/files/inter-latin-600-normal.woff2';
import Inter_700Bold from '@fontsource/inter/files/inter-latin-700-normal.woff2';
import JetBrainsMono_500Medium from '@fontsource/jetbrains-mono/files/jetbrains-mono-latin-500-normal.woff2';
import PlusJakartaSans_800ExtraBold from '@fontsource/plus-jakarta-sans/files/plus-jakarta-sans-latin-800-normal.woff2';

/** The Latin subsets: a tenth of the size, and Chinese comes from the system's own face anyway. */
export const fontFiles = {
  Inter_400Regular,
  Inter_500Medium,
  Inter_600SemiBold,
  Inter_700Bold,
  JetBrainsMono_500Medium,
  PlusJakartaSans_800ExtraBold,
};
