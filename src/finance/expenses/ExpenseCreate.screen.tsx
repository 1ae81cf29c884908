export { ExpenseForm as default } from '@/finance/expenses/ExpenseForm'
