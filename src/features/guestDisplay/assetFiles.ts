/*
 * Works out where the display's asset files lie on each platform, and makes, lists and deletes
 * them there. The path and the loading address are separate: file operations take the first,
 * pictures and films the second.
 */
import { hostFileSystem } from '@/core/platform/files';
import { isWeb, platformName } from '@/core/platform/platform';

/** Where pictures and films for the guest's display lie. */
function folder(): string {
  if (isWeb) return `${hostFileSystem.DocumentDirectoryPath}/assets/ads`;
  const { ExternalDirectoryPath, DocumentDirectoryPath } = hostFileSystem;
  return `${platformName === 'android' ? ExternalDirectoryPath : DocumentDirectoryPath}/customAssets`;
}

export const getAssetPath = (fileName: string): string => `${folder()}/${fileName}`;

/** The address under which a picture or film loads the file. */
export function getAssetFile(fileName: string): string {
  const path = getAssetPath(fileName);
  if (!isWeb) return platformName === 'android' ? `file://${path}` : path;
  // Each part is encoded by itself so that the slashes stay: C:\ads\a b.png becomes
  // C%3A/ads/a%20b.png, and the next line puts a slash before it.
  const encoded = path.replaceAll('\\', '/').split('/').map(encodeURIComponent).join('/');
  return `app-file://local${encoded.startsWith('/') ? '' : '/'}${encoded}`;
}

export async function createAssetsDirectoryIfMissing(): Promise<void> {
  try {
    if (!(await hostFileSystem.exists(folder()))) await hostFileSystem.mkdir(folder());
  } catch (error) {
    console.warn(`Got error when checking/creating asset files directory at ${folder()}`, error);
    // The caller must learn of this failure; deleteAsset only logs its own.
    throw error;
  }
}

export async function deleteAsset(fileName: string): Promise<void> {
  // An empty name would make the path that of the folder itself.
  if (!fileName) return;
  await hostFileSystem.unlink(getAssetPath(fileName)).catch((error) => {
    console.warn(`Failed to delete asset: ${fileName}`, error instanceof Error ? error.message : error);
  });
}

export const getAllAssets = () => hostFileSystem.readDir(folder());
