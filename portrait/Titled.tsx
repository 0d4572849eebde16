import type { ReactNode } from 'react';
import { tell } from './app';

/** A page that fills the screen, with its own bar and the way back. */
export const Titled = ({ title, children }: { title: string; children: ReactNode }) => (
  <>
    <header>
      <button type="button" className="back" aria-label="返回" onClick={() => void tell('onGoBack')}>
        ‹
      </button>
      <h1>{title}</h1>
    </header>
    <main>{children}</main>
  </>
);
