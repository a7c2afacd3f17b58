import type { ReactNode } from 'react';
import { Text } from '../text/Text';
import { usePhoneTheme } from '../theme/phoneTheme';

/** The small caption above a group. */
export function Eyebrow({ children }: { children: ReactNode }) {
  const { ink40, fontDisplay } = usePhoneTheme();
  return (
    <Text style={{ color: ink40, fontFamily: fontDisplay, fontSize: 12, lineHeight: 16, fontWeight: '600' }}>
      {children}
    </Text>
  );
}
