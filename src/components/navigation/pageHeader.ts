import type { ReactElement, ReactNode } from 'react';
import { createContext } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import type { ThemedTextProps } from '../text/ThemedText';

/** How the header would draw the title; for a screen that draws it itself. */
export type HeaderTextLook = Pick<ThemedTextProps, 'accent' | 'size' | 'fontWeight' | 'type'>;

/** What a screen wants to see in its header. */
export interface PageHeaderRequest {
  title: PlainTranslationKey | ((look: HeaderTextLook) => ReactNode) | ReactElement;
  /** Ready to be shown. */
  subtitle?: string | ReactElement;
  /** Usually buttons. */
  actions?: ReactNode;
}

export interface PageHeaderDrawer {
  renderPageHeader: (request: PageHeaderRequest) => ReactNode;
}

const noFrame: PageHeaderDrawer = { renderPageHeader: () => null };

/** Screens of the till's other functions draw their header through this one, in whatever frame they stand. */
export const PageHeaderContext = createContext(noFrame);

/** The same for the main screens behind the login. */
export const TabbedPageHeaderContext = createContext(noFrame);
