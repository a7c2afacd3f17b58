import type { LucideIconData } from 'lucide-react-native';
import type { ComponentType } from 'react';

export interface DrawingProps {
  size: number;
  color: string;
  strokeWidth: number;
  fill: string;
}

export type LineDrawing = (icon: LucideIconData) => ComponentType<DrawingProps>;
