import { useRef, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import type { TextBoxElement } from '@/components/inputs/TextBox';
import { TextInput } from '@/components/inputs/TextInput';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { useFormStyles } from './useFormStyles';

export type CredentialsField = 'username' | 'password';

interface AdminLoginFormProps {
  username: string;
  password: string;
  handleChange: (field: CredentialsField, value: string) => void;
  handleSubmit: () => void;
  isLoading: boolean;
}

export function AdminLoginForm({ username, password, handleChange, handleSubmit, isLoading }: AdminLoginFormProps) {
  const styles = useFormStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const passwordField = useRef<TextBoxElement>(null);
  const [isHidden, setHidden] = useState(true);
  return (
    <div className={styles.form}>
      <TranslatedText value="labels.auth.logInWithAdmin" fontWeight={600} textAlign="center" />
      <TextInput
        label="labels.auth.username"
        property="username"
        value={username}
        onTextChange={handleChange}
        leftIcon="account-circle-outline"
        returnKeyType="next"
        autoFocus={!isMobile}
        onSubmitEditing={() => passwordField.current?.focus()}
        testID="username"
      />
      <TextInput
        ref={passwordField}
        label="labels.password"
        property="password"
        value={password}
        onTextChange={handleChange}
        leftIcon="key"
        rightIcon={isHidden ? 'visibility-off' : 'visibility'}
        rightIconPress={() => setHidden(!isHidden)}
        secureTextEntry={isHidden}
        returnKeyType="done"
        onSubmitEditing={handleSubmit}
        testID="password"
      />
      <div className={styles.buttons}>
        <Button
          label="labels.button.continue"
          size={isMobile ? 'medium' : 'large'}
          disabled={!username || !password}
          loading={isLoading}
          onPress={handleSubmit}
        />
      </div>
    </div>
  );
}
