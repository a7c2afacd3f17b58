import type { ReactNode } from 'react';
import { experimental_LayoutConformance as LayoutConformance } from 'react-native';

/** The toolkit keeps old faults of its layout for older programs. Within this, all stands where browsers put it. */
export const BrowserLayout = ({ children }: { children: ReactNode }) => (
  <LayoutConformance mode="strict">{children}</LayoutConformance>
);
