import type { ReactNode } from 'react';
import { notifyApp } from './app';

/** A page that fills the screen, with a title bar and a back button of its own. */
export const Titled = ({ title, children }: { title: string; children: ReactNode }) => (
  <>
    <header>
      <button type="button" className="back" aria-label="返回" onClick={() => void notifyApp('onGoBack')}>
        ‹
      </button>
      <h1>{title}</h1>
    </header>
    <main>{children}</main>
  </>
);
