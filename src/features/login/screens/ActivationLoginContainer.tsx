import { useState } from 'react';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import { handleLogin } from '@/features/auth/operations/handleLogin';
import {
  EMPTY_ACTIVATION_SEGMENTS,
  formatActivationCode,
  isActivationCodeComplete,
} from '@/features/auth/rules/activationCode';
import type { CredentialsField } from './AdminLoginForm';
import type { LoginMode } from './LoginScreen';
import { LoginScreen } from './LoginScreen';

/** Holds what is typed to bind this till, for as long as the screen is shown and nowhere else. */
export function ActivationLoginContainer() {
  const dispatch = useDispatch();
  const isActivating = useSelector((state) => state.session.registerFetching);
  const [activationSegments, setSegments] = useState(EMPTY_ACTIVATION_SEGMENTS);
  const [loginMode, setLoginMode] = useState<LoginMode>('activation');
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');

  const onActivate = (): void => {
    if (isActivationCodeComplete(activationSegments)) {
      void dispatch(handleActivate(formatActivationCode(activationSegments)));
    }
  };
  const handleSubmit = (): void => {
    if (username && password) void dispatch(handleLogin(username, password));
  };
  const handleChange = (field: CredentialsField, value: string): void =>
    (field === 'username' ? setUsername : setPassword)(value);
  return (
    <LoginScreen
      activationSegments={activationSegments}
      onActivationSegmentsChange={setSegments}
      onActivate={onActivate}
      isActivating={isActivating}
      loginMode={loginMode}
      onLoginModeChange={setLoginMode}
      username={username}
      password={password}
      handleChange={handleChange}
      handleSubmit={handleSubmit}
    />
  );
}
