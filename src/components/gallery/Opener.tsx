import type { ReactNode } from 'react';
import { useState } from 'react';
import { Button } from '../buttons/Button';

interface OpenerProps {
  name: string;
  children: (visible: boolean, close: () => void) => ReactNode;
}

/** A button for what lies over the page: it opens, by its name, one state of a dialog, a sheet or a drawer. */
export function Opener({ name, children }: OpenerProps) {
  const [visible, setVisible] = useState(false);
  return (
    <>
      <Button
        type="secondary"
        translateLabel={false}
        label={name}
        aria-haspopup="dialog"
        onPress={() => setVisible(true)}
      />
      {children(visible, () => setVisible(false))}
    </>
  );
}
