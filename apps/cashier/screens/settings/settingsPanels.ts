import type { ComponentType } from 'react';
import { I, type IconComponent } from '../../kit/icons/I';
import { TeamPanel } from '../../team/TeamPanel';

export interface SettingsPanel {
  id: string;
  labelKey: string;
  icon: IconComponent;
  /** Draws cards one below the other; the page around it scrolls. */
  component: ComponentType;
}

/** In the order in which they are listed, one line for each. */
export const settingsPanels: readonly SettingsPanel[] = [
  { id: 'users', labelKey: 'team.panel', icon: I.Users, component: TeamPanel },
];
