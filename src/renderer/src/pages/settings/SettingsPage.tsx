import type { ReactNode } from 'react';
import { BackLine } from '../../app/BackLine.tsx';
import { useSection } from '../../app/useErrand.ts';
import { usePages } from '../../app/usePages.ts';
import { setAppPrefs, useAppPrefs } from '../../data/settings/appPrefs.ts';
import { setCoachCues, useCoachCues } from '../../data/settings/coachCues.ts';
import { openInstallFolder } from '../../data/games/installFolder.ts';
import { PLATFORM } from '../../data/launcher/diagnostics.ts';
import { useFlags } from '../../data/launcher/launcherStatus.ts';
import type { IconName } from '../../icons/Icon.tsx';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Card } from '../../ui/Card.tsx';
import { classes } from '../../ui/classes.ts';
import { IconTile } from '../../ui/IconTile.tsx';
import { Toggle } from '../../ui/Toggle.tsx';
import { AssistantsPanel } from './assistants/AssistantsPanel.tsx';
import { LanguageSelect } from './LanguageSelect.tsx';
import { clearCache, lookForUpdate, setStartsAtLogin, useSettings } from './settingsState.ts';

/** What the launcher does for the streamer, each switch in force at once. */
export const SettingsPage = () => (
  <div className="grid max-w-5xl gap-4 xl:grid-cols-2">
    <BackLine page="settings" />
    <General />
    <Storage />
    <About />
    <Assistants />
  </div>
);

function General() {
  const { autoUpdate, notifications, streakReminders } = useAppPrefs();
  const { startsAtLogin } = useSettings();
  const coachCues = useCoachCues();
  const { coach } = useFlags();
  const pages = usePages();
  const language = useSection<HTMLDivElement>('language');
  return (
    <Section title="settings.general" className="xl:col-span-2">
      <Row icon="globe" title="settings.language.title" text="settings.language.desc">
        <div ref={language} className="rounded-lg">
          <LanguageSelect />
        </div>
      </Row>
      <SwitchRow
        icon="bolt"
        title="settings.autoLaunch.title"
        text="settings.autoLaunch.desc"
        isOn={startsAtLogin === true}
        isDisabled={startsAtLogin === null}
        onChange={(on) => void setStartsAtLogin(on)}
      />
      <SwitchRow
        icon="refresh"
        title="settings.autoUpdate.title"
        text="settings.autoUpdate.desc"
        isOn={autoUpdate}
        onChange={(on) => setAppPrefs({ autoUpdate: on })}
      />
      {pages.has('community') && (
        <SwitchRow
          icon="bell"
          title="settings.notifications.title"
          text="settings.notifications.desc"
          isOn={notifications}
          onChange={(on) => setAppPrefs({ notifications: on })}
        />
      )}
      {pages.has('progress') && (
        <SwitchRow
          icon="calendar"
          title="settings.streakReminders.title"
          text="settings.streakReminders.desc"
          isOn={streakReminders}
          onChange={(on) => setAppPrefs({ streakReminders: on })}
        />
      )}
      {coach && (
        <SwitchRow
          icon="lightbulb"
          title="coachcue.settingTitle"
          text="coachcue.settingDesc"
          isOn={coachCues}
          onChange={setCoachCues}
        />
      )}
    </Section>
  );
}

function Storage() {
  const t = useTranslator();
  const { installFolder, isClearing } = useSettings();
  return (
    <Section title="settings.storage">
      <Row icon="library" title="settings.installLocation" detail={installFolder || t('settings.loading')}>
        <Button onClick={openInstallFolder}>{t('settings.browse')}</Button>
      </Row>
      <Row icon="trash" title="settings.clearCache" text="settings.clearCacheDesc" outcomeOf="cache">
        <Button disabled={isClearing} onClick={() => void clearCache()}>
          {t('settings.clear')}
        </Button>
      </Row>
    </Section>
  );
}

function About() {
  const t = useTranslator();
  const { version, isChecking } = useSettings();
  return (
    <Section title="settings.about">
      <Row icon="sparkles" title="settings.version" detail={version || '—'} outcomeOf="update">
        <Button
          disabled={isChecking}
          alsoSays={t(isChecking ? 'settings.checkUpdates' : 'settings.checking')}
          onClick={() => void lookForUpdate()}
        >
          {t(isChecking ? 'settings.checking' : 'settings.checkUpdates')}
        </Button>
      </Row>
      <Row icon="cube" title="settings.platform" detail={PLATFORM} />
    </Section>
  );
}

function Assistants() {
  const element = useSection<HTMLDivElement>('assistants');
  return (
    <div ref={element} className="rounded-2xl xl:col-span-2">
      <Section title="mcp.title">
        <AssistantsPanel />
      </Section>
    </div>
  );
}

interface SectionProps {
  title: TextKey;
  className?: string;
  children: ReactNode;
}

function Section({ title, className, children }: SectionProps) {
  const t = useTranslator();
  return (
    <Card className={classes('px-6 py-5', className)}>
      <h2 className="mb-1 font-display text-base font-bold">{t(title)}</h2>
      <div className="divide-y divide-white/6">{children}</div>
    </Card>
  );
}

interface RowProps {
  icon: IconName;
  title: TextKey;
  text?: TextKey;
  /** What is no text of ours: a folder, a version. */
  detail?: string;
  /** Shows for a moment what came of the row's button, in place of its line. */
  outcomeOf?: 'cache' | 'update';
  children?: ReactNode;
}

function Row({ icon, title, text, detail, outcomeOf, children }: RowProps) {
  const t = useTranslator();
  const { outcome } = useSettings();
  const told = outcome?.of === outcomeOf ? outcome : null;
  return (
    <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 py-3.5 last:pb-0">
      <IconTile icon={icon} accent="#a3e635" className="size-9!" />
      <div className="min-w-0 flex-1 basis-52">
        <h3 className="text-sm leading-tight font-semibold wrap-anywhere">{t(title)}</h3>
        <div className="mt-1 grid text-xs wrap-anywhere text-gray-400 *:[grid-area:1/1]">
          <p className={told ? 'invisible' : ''}>{text ? t(text) : detail}</p>
          {outcomeOf && (
            <p role="status" className={told?.isGood ? 'text-live' : 'text-pending'}>
              {told && t(told.text)}
            </p>
          )}
        </div>
      </div>
      {children}
    </div>
  );
}

interface SwitchRowProps {
  icon: IconName;
  title: TextKey;
  text: TextKey;
  isOn: boolean;
  isDisabled?: boolean;
  onChange: (on: boolean) => void;
}

function SwitchRow({ icon, title, text, isOn, isDisabled, onChange }: SwitchRowProps) {
  const t = useTranslator();
  return (
    <Row icon={icon} title={title} text={text}>
      <Toggle label={t(title)} checked={isOn} disabled={isDisabled} onChange={onChange} />
    </Row>
  );
}
