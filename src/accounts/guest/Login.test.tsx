/*
 * Runs the Login screen together with its sign-in hook, while spies take the place of the router's
 * post and visit. Each case queues one server answer with answerWith, fills in and sends the form
 * with signIn, then checks toasts, visits or posted data. The answer must be queued before signIn,
 * because the form is posted during that call.
 */
import type { VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, it, vi } from 'vitest'
import Login from '@/accounts/guest/Login.screen'
import { toast } from '@/ui/toast'

// The rest of the module stays real, useForm included, so the form's own handling of callbacks is
// exercised too.
vi.mock('@inertiajs/react', async original => ({
  ...(await original<object>()),
  // useSignIn compares this component name with the one in the answer to tell whether the server
  // stayed on the page. It must match the name in stay.
  usePage: () => ({ component: 'accounts/guest/Login', props: {} }),
  Head: () => null,
}))

const post = vi.spyOn(router, 'post')
const visit = vi.spyOn(router, 'visit').mockReturnValue(undefined)

type Answer = (options: VisitOptions) => unknown
const stay: Answer = options => options.onSuccess?.({ component: 'accounts/guest/Login' } as never)
const refuse =
  (errors: Record<string, string>): Answer =>
  options =>
    options.onError?.(errors)

/** Plays the server: one answer to the next form. */
function answerWith(answer: Answer) {
  // Good for one post. The outcome callback is awaited before onFinish, which is Inertia's order,
  // so the password is emptied after the outcome has been handled.
  post.mockImplementationOnce(async (_url, _data, options = {}) => {
    await answer(options)
    options.onFinish?.({} as never)
  })
}

async function signIn() {
  const user = userEvent.setup()
  render(<Login />)
  await user.type(screen.getByLabelText('Correo electrónico'), 'ana@velora.test')
  await user.type(screen.getByLabelText('Contraseña'), 'secreta')
  await user.click(screen.getByRole('button', { name: 'Iniciar sesión' }))
  return user
}

beforeEach(() => {
  localStorage.clear()
  // Forgets the recorded calls, which the exactly-once checks count.
  vi.clearAllMocks()
  history.replaceState(null, '', '/login')
  // A name becomes a path, so route('dashboard') gives '/dashboard', the address expected below.
  // Without a name the result is an object with current().
  vi.stubGlobal('route', (name?: string) => (name ? `/${name}` : { current: () => undefined }))
  // Reports a built-in authenticator, without which the offer would not open.
  vi.stubGlobal('PublicKeyCredential', { isUserVerifyingPlatformAuthenticatorAvailable: async () => true })
})

it('offers the device after a sign-in that stays on the page, then goes on', async () => {
  answerWith(stay)
  const user = await signIn()
  // The longer timeout leaves room for the dialog, which is imported lazily.
  await user.click(await screen.findByRole('button', { name: 'Recordarme en 1 semana' }, { timeout: 5000 }))
  expect(visit).toHaveBeenCalledExactlyOnceWith('/dashboard')
})

// Both keys are stored before the screen renders. 86,400,000 ms is one day, so the postponement is
// still running when the test signs in.
it.each([
  ['already signs in with the device', 'biometric_auth_enabled', 'true'],
  ['put the offer off', 'biometric_prompt_dismissed_until', new Date(Date.now() + 86_400_000).toISOString()],
])('goes straight on when the person %s', async (_, key, value) => {
  localStorage.setItem(key, value)
  answerWith(stay)
  await signIn()
  await waitFor(() => expect(visit).toHaveBeenCalledExactlyOnceWith('/dashboard'))
})

// The answer names another component than the sign-in screen, so the hook shows its success toast
// and neither opens the offer nor visits the dashboard.
it('leaves the way to a server that led on by itself', async () => {
  answerWith(options => options.onSuccess?.({ component: 'shell/dashboard/Dashboard' } as never))
  const succeeded = vi.spyOn(toast, 'success')
  await signIn()
  expect(succeeded).toHaveBeenCalled()
  expect(visit).not.toHaveBeenCalled()
})

// The first case lists the password before the e-mail to show that the e-mail's message wins
// whatever the order of keys. The last one has no known field and falls back to the general text.
it.each([
  [{ password: 'Clave mala', email: 'Correo malo' }, 'Correo malo'],
  [{ recaptcha_token: 'Eres un robot' }, 'Eres un robot'],
  [{ otro: 'x' }, 'Ocurrió un error al iniciar sesión'],
])('turns the refusal %j into one error', async (errors, text) => {
  const failed = vi.spyOn(toast, 'error')
  answerWith(refuse(errors))
  await signIn()
  expect(failed.mock.calls.map(([title]) => title)).toEqual([text])
  expect(post.mock.calls[0]?.[1]).toMatchObject({
    email: 'ana@velora.test',
    remember: false,
    recaptcha_token: '',
  })
  // onFinish empties the password after a refusal as well.
  expect(screen.getByLabelText('Contraseña')).toHaveValue('')
})

// onHttpException closes the loading toast without putting an outcome in its place.
it('ends the toast of an attempt that no page answers', async () => {
  const dismissed = vi.spyOn(toast, 'dismiss')
  answerWith(options => options.onHttpException?.({ status: 419 } as never))
  await signIn()
  expect(dismissed).toHaveBeenCalled()
})
