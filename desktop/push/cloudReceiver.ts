import type { Types } from '@eneris/push-receiver/dist/client';
import type { MakeReceiver } from './receiver';

interface Project extends Types.FirebaseConfig {
  /** The application's name to the push service. */
  bundleId?: string;
}

/** Nothing without a project: then no push messages arrive. */
export function cloudReceiver(project: string | undefined): MakeReceiver | undefined {
  if (!project) return undefined;
  const { bundleId, ...firebase }: Project = JSON.parse(project);
  return async ({ credentials, persistentIds }, events) => {
    const { PushReceiver } = await import('@eneris/push-receiver');
    const receiver = new PushReceiver({
      firebase,
      bundleId,
      credentials: credentials as Types.Credentials | undefined,
      persistentIds: [...persistentIds],
      debug: false,
    });
    receiver.onCredentialsChanged(({ newCredentials }) => events.credentialsChanged({ ...newCredentials }));
    receiver.onReady(events.ready);
    receiver.onNotification(({ message: { notification, data, fcmMessageId }, persistentId }) =>
      events.received({ persistentId, notification: notification && { ...notification }, data, fcmMessageId }),
    );
    return {
      get token() {
        return receiver.fcmToken ?? null;
      },
      connect: receiver.connect,
      destroy: receiver.destroy,
    };
  };
}
