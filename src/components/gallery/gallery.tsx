/*
 * Draws the gallery page: it collects the entries at build time, narrows them by the address and
 * shows each in a section of its own. The list is settled once, when the module loads, so a
 * changed query needs a reload. The theme alone is state: it lives in the outermost component,
 * which hands it to the provider and, with its setter, to the page whose buttons switch it.
 */
import type { ComponentType } from 'react';
import { StrictMode, useState } from 'react';
import { createRoot } from 'react-dom/client';
import '../page/page';
import { ThemedText } from '../text/ThemedText';
import type { ThemeScheme } from '../theme/colorRoles';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { ThemeProvider } from '../theme/ThemeProvider';

/**
 * Every component in every state, for the eye and for the checks. A component joins by a file Name.gallery.tsx next to
 * it that exports a component as its default. In the address, "only" picks entries by name and "theme" a theme.
 */
const entries = import.meta.glob<{ default: ComponentType }>('../**/*.gallery.tsx', { eager: true });

const query = new URLSearchParams(window.location.search);
/**
 * '../buttons/Button.gallery.tsx' gives 'Button', whatever the folder; this name is also the
 * heading and the React key, so two entries must not share one.
 */
const nameOf = (path: string): string => path.split('/').at(-1)?.replace('.gallery.tsx', '') ?? '';
/**
 * Names are matched whole and by case: only=Button,Rows shows those two. Without the parameter
 * wanted is undefined and all entries stay.
 */
const wanted = query.get('only')?.split(',');
const shown = Object.entries(entries)
  .map(([path, entry]) => ({ name: nameOf(path), Entry: entry.default }))
  .filter(({ name }) => !wanted || wanted.includes(name))
  .sort((a, b) => a.name.localeCompare(b.name));

/**
 * The page element scrolls, not the document: it takes the full height and keeps its overflow to
 * itself.
 */
const useStyles = makeThemedStyles((theme) => ({
  page: {
    height: '100%',
    overflow: 'auto',
    padding: theme.sizing.spacing[50],
    background: theme.colors.backgroundColors.body,
    color: theme.colors.font.primary,
  },
  themes: { display: 'flex', gap: 16, padding: '16px 0', color: theme.colors.font.primary },
  entry: {
    marginBottom: theme.sizing.spacing[50],
    borderRadius: theme.sizing.borderRadius.md,
    padding: theme.sizing.spacing[50],
    background: theme.colors.backgroundColors.lighter,
  },
}));

function Entries() {
  const styles = useStyles();
  return shown.map(({ name, Entry }) => (
    <section key={name} className={styles.entry} aria-label={name} data-entry={name}>
      <ThemedText as="h2" type="title" size="xl" fontWeight={600}>
        {name}
      </ThemedText>
      <Entry />
    </section>
  ));
}

function Page({ theme, setTheme }: { theme: ThemeScheme; setTheme: (theme: ThemeScheme) => void }) {
  const styles = useStyles();
  return (
    <main className={styles.page}>
      <ThemedText as="h1" type="title" size="2xl" fontWeight={600}>
        Components
      </ThemedText>
      <div className={styles.themes}>
        {(['light', 'pink', 'dark'] as const).map((name) => (
          <button key={name} type="button" aria-pressed={name === theme} onClick={() => setTheme(name)}>
            {name}
          </button>
        ))}
      </div>
      <Entries />
    </main>
  );
}

function Gallery() {
  // The address gives the first theme; later presses change the state and leave the address alone.
  const [theme, setTheme] = useState((query.get('theme') ?? 'light') as ThemeScheme);
  return (
    <ThemeProvider variant={theme}>
      <Page theme={theme} setTheme={setTheme} />
    </ThemeProvider>
  );
}

const root = document.getElementById('app');
if (root) {
  createRoot(root).render(
    <StrictMode>
      <Gallery />
    </StrictMode>,
  );
}
